import { useEffect, useRef } from 'react';
import { CompanyRepository } from '@/data/company/companyRepository';
import { useRepoQuery } from '../company/useRepoQuery';
import type { QuitPromptText } from '../device/platform';
import { type T, useT } from '../messages/useT';
import { usePlatform } from './accessors';

interface LeftBehind {
  readonly unsyncedBills: number;
  readonly unsyncedChanges: number;
  readonly unsavedForms: number;
}

/** The question before the app is closed. It says what would wait until the app is opened again. */
export function quitPrompt({ unsyncedBills, unsyncedChanges, unsavedForms }: LeftBehind, t: T): QuitPromptText {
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

/** Gives a shell that asks before it quits what it has to ask. Only desktop shells do. */
export function useQuitPrompt(unsavedForms: number) {
  const platform = usePlatform();
  const t = useT();
  const { mapCount, pendingBillsQuery, pendingCountQuery } = CompanyRepository;
  const unsyncedBills = useRepoQuery(pendingBillsQuery(), mapCount).data;
  const unsyncedChanges = useRepoQuery(pendingCountQuery(), mapCount).data;

  // The shell asks at the moment of quitting: it then has to hear the counts and the language of that moment.
  const prompt = () => quitPrompt({ unsyncedBills, unsyncedChanges, unsavedForms }, t);
  const latest = useRef(prompt);
  useEffect(() => {
    latest.current = prompt;
  });
  useEffect(() => platform.quitGuard?.onPrompt(() => latest.current()), [platform]);
}
