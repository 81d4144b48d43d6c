import { useCallback } from 'react';
import { HelpRepository } from '@/data/company/helpRepository';
import type { Row } from '@/data/store/database';
import { useLocale } from '../app/accessors';
import { useRepoQuery } from '../company/useRepoQuery';
import { helpPlainText, helpSummary } from './helpText';

export interface HelpTopic {
  readonly locale: string;
  readonly title: string;
  readonly summary: string;
  readonly body: string;
}

type HelpLookup = (helpKey: string) => HelpTopic | null;

const mapHelp = (rows: readonly Row[]): ReadonlyMap<string, HelpTopic> =>
  new Map(
    HelpRepository.mapTopics(rows).map(({ key, locale, title, body }) => [
      key,
      { locale, title, summary: helpSummary(body), body: helpPlainText(body) },
    ]),
  );

/**
 * Help texts for the settings: in the user's language, or in English if there is none. Wait for them before you draw the
 * rows that show them: a text that appears later moves the rows below while the user taps one.
 */
export function useHelpTopics(): { readonly help: HelpLookup; readonly isLoading: boolean } {
  const { data: topics, isLoading } = useRepoQuery(HelpRepository.topicsQuery(useLocale()), mapHelp);
  return { help: useCallback((helpKey) => topics.get(helpKey) ?? null, [topics]), isLoading };
}
