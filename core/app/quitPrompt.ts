import { useEffect, useRef } from 'react';
import { CompanyRepository } from '@/data/company/companyRepository';
import { useRepoQuery } from '../company/useRepoQuery';
import type { QuitPromptText } from '../device/platform';
import { type T, useT } from '../messages/useT';
import { usePlatform } from './accessors';

interface UnfinishedWork {
  readonly unsyncedBills: number;
  readonly unsyncedChanges: number;
  readonly unsavedForms: number;
}

/** The question before the app is closed. It warns of changes that are not uploaded or not saved yet. */
export function quitPrompt({ unsyncedBills, unsyncedChanges, unsavedForms }: UnfinishedWork, t: T): QuitPromptText {
  const paragraphs = [t('quit_message')];
  if (unsyncedBills > 0) paragraphs.push(t('quit_unsyncedBills', { count: unsyncedBills }));
  else if (unsyncedChanges > 0) paragraphs.push(t('quit_unsyncedChanges'));
  if (unsavedForms > 0) paragraphs.push(t('quit_unsavedForms', { count: unsavedForms }));
  return {
    title: t('quit_title'),
    message: paragraphs.join('\n\n'),
    quit: t('quit_quit'),
    cancel: t('cancel'),
    dontAsk: t('quit_dontAsk'),
  };
}

/** Gives the platform the text for its question before the app quits. Only desktop platforms ask. */
export function useQuitPrompt(unsavedForms: number) {
  const platform = usePlatform();
  const t = useT();
  const { mapCount, pendingBillsQuery, pendingCountQuery } = CompanyRepository;
  const unsyncedBills = useRepoQuery(pendingBillsQuery(), mapCount).data;
  const unsyncedChanges = useRepoQuery(pendingCountQuery(), mapCount).data;

  // The platform asks for the text when the user quits. The ref holds the latest counts and language for it.
  const prompt = () => quitPrompt({ unsyncedBills, unsyncedChanges, unsavedForms }, t);
  const latest = useRef(prompt);
  useEffect(() => {
    latest.current = prompt;
  });
  useEffect(() => platform.quitGuard?.onPrompt(() => latest.current()), [platform]);
}
