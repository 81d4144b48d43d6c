import { DocType } from '@/domain/documents/documentTypes';
import { docFamilyOf, isReturn } from '../../../shared/documents/docFamily';
import { roundingToday } from '../model/issuingFirm';
import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorState } from '../state/editorState';

/**
 * Rounds the copy of a purchase, purchase order or expense like a new one. Earlier versions of the app rounded these by
 * the company's rule for its own bills, and a monthly electricity bill is often copied from the last one.
 */
export function roundedToday(copy: EditorState, setup: EditorSetup): EditorState {
  const { docType, terms, roundOff, roundOffKept } = copy;
  if (docFamilyOf(docType) !== 'purchases' || isReturn(docType)) return copy;
  const today = roundingToday(docType, setup);
  const wasRoundedSo = terms.rounding?.mode === today.mode && terms.rounding.to === today.to;
  const isExpense = docType === DocType.expense;
  return {
    ...copy,
    roundOff: roundOff && !isExpense,
    roundOffKept: wasRoundedSo && !isExpense ? roundOffKept : null,
    terms: { ...terms, rounding: null },
  };
}
