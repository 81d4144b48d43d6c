import { useMemo } from 'react';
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

/** Help texts for the settings: in the user's language, or in English if there is none. */
export function useHelpTopics(): HelpLookup {
  const { data: topics } = useRepoQuery(HelpRepository.topicsQuery(useLocale()), mapHelp);
  return useMemo(() => (helpKey) => topics.get(helpKey) ?? null, [topics]);
}
