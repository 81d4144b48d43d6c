import { useLocale } from '@/core/app/accessors';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { HelpRepository } from '@/data/company/helpRepository';

/** The service's help for the fields of one form, by topic. Where it has none, the form shows the catalogue's. */
export const useHelpTexts = (prefix: string): ReadonlyMap<string, string> =>
  useRepoQuery(HelpRepository.textsQuery(prefix, useLocale()), HelpRepository.mapTexts).data;
