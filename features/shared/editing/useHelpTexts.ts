import { useLocale } from '@/core/app/accessors';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { HelpRepository } from '@/data/company/helpRepository';

/**
 * The service's help texts for the fields of a form, by topic. For fields without one, the form has a text of its own.
 */
export const useHelpTexts = (prefix: string): ReadonlyMap<string, string> =>
  useRepoQuery(HelpRepository.textsQuery(prefix, useLocale()), HelpRepository.mapTexts).data;
