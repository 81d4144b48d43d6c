import type { PlainMessageId } from '@/core/messages/useT';
import type { DocTerm } from '@/data/documents/docTerms';

export const TERMS_TITLE_MAX = 60;
export const TERMS_BODY_MAX = 2000;

export type DocTermDraft = Pick<DocTerm, 'title' | 'body' | 'appliesTo'>;

export const termsFor = (terms: readonly DocTerm[], docType: string): DocTerm[] =>
  terms.filter(({ appliesTo }) => appliesTo.length === 0 || appliesTo.includes(docType));

/** `id` is the id of the edited terms. Null for new terms. */
export function validateDocTerm(
  draft: DocTermDraft,
  saved: readonly Pick<DocTerm, 'id' | 'title'>[],
  id: string | null,
): PlainMessageId | null {
  const title = draft.title.trim();
  if (!title) return 'terms_err_titleRequired';
  if (title.length > TERMS_TITLE_MAX) return 'terms_err_titleLong';
  if (draft.body.trim().length > TERMS_BODY_MAX) return 'terms_err_bodyLong';
  const isTaken = saved.some((other) => other.id !== id && other.title.trim().toLowerCase() === title.toLowerCase());
  return isTaken ? 'terms_err_titleTaken' : null;
}
