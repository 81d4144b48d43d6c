import type { T } from '@/core/messages/useT';
import { BILL_OF_SUPPLY, DefaultDocTitles, docTitle, type TitleInput } from '@/domain/documents/documentTitle';
import { DocType } from '@/domain/documents/documentTypes';
import { memberOf } from '@/domain/shared/memberOf';

/** Translates the default title of a document type. A title that the company changed is printed as it is. */
export function titleOrOwnWord(docType: string, title: string, t: T): string {
  const type = memberOf(DocType, docType);
  return type && title === DefaultDocTitles[type] ? t(`docTitle_${type}`) : title;
}

export function printedTitle(input: TitleInput, t: T): string {
  const title = docTitle(input);
  return title === BILL_OF_SUPPLY ? t('docTitle_billOfSupply') : titleOrOwnWord(input.docType, title, t);
}

/**
 * The title, and the declaration that the law requires under it: a composition dealer must declare the scheme on every
 * bill of supply.
 */
export const printedHeading = (input: TitleInput, t: T): { title: string; declaration: string } => ({
  title: printedTitle(input, t),
  declaration: input.docType === 'sale' && input.registration === 'composition' ? t('print_compositionDealer') : '',
});
