import { useLocale } from '@/core/app/accessors';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { HelpRepository } from '@/data/company/helpRepository';

/** The service's help texts for the fields of a form, by topic. Other fields show the form's own help text. */
export const useHelpTexts = (prefix: string): ReadonlyMap<string, string> =>
  useRepoQuery(HelpRepository.textsQuery(prefix, useLocale()), HelpRepository.mapTexts).data;
