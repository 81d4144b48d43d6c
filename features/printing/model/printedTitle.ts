import type { T } from '@/core/messages/useT';
import { BILL_OF_SUPPLY, DefaultDocTitles, docTitle, type TitleInput } from '@/domain/documents/documentTitle';
import { DocType } from '@/domain/documents/documentTypes';
import { memberOf } from '@/domain/shared/memberOf';

/** A usual title follows the language; one that the company has set is printed as it stands. */
export function titleOrOwnWord(docType: string, title: string, t: T): string {
  const type = memberOf(DocType, docType);
  return type && title === DefaultDocTitles[type] ? t(`docTitle_${type}`) : title;
}

export function printedTitle(input: TitleInput, t: T): string {
  const title = docTitle(input);
  return title === BILL_OF_SUPPLY ? t('docTitle_billOfSupply') : titleOrOwnWord(input.docType, title, t);
}

/** The title, and what the law wants under it: a dealer under the composition scheme declares it on every bill of supply. */
export const printedHeading = (input: TitleInput, t: T): { title: string; declaration: string } => ({
  title: printedTitle(input, t),
  declaration: input.docType === 'sale' && input.registration === 'composition' ? t('print_compositionDealer') : '',
});
