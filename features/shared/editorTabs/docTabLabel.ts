/*
 * Chooses the icon and title of a document's tab. A number that the editor has reported comes
 * first, then the numbered title for a new document, and at last just the document type.
 */
import type { PlainMessageId, T } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import { type DocType, DocTypeSpecs } from '@/domain/documents/documentTypes';

/**
 * `satisfies` makes a document type without an entry here a type error, while `as const` keeps the
 * exact message ids that `t` needs.
 */
const appearance = {
  sale: { newTitle: 'editorTabs_newSale', icon: 'receipt' },
  estimate: { newTitle: 'editorTabs_newEstimate', icon: 'file-text' },
  proforma: { newTitle: 'editorTabs_newProforma', icon: 'file-text' },
  sale_order: { newTitle: 'editorTabs_newSaleOrder', icon: 'inbox' },
  challan: { newTitle: 'editorTabs_newChallan', icon: 'truck' },
  credit_note: { newTitle: 'editorTabs_newCreditNote', icon: 'undo' },
  purchase: { newTitle: 'editorTabs_newPurchase', icon: 'shopping-cart' },
  purchase_order: { newTitle: 'editorTabs_newPurchaseOrder', icon: 'inbox' },
  debit_note: { newTitle: 'editorTabs_newDebitNote', icon: 'undo' },
  expense: { newTitle: 'editorTabs_newExpense', icon: 'banknote' },
} as const satisfies Record<DocType, { newTitle: string; icon: IconName }>;

/** The title and icon of a document's tab: its type and number, or e.g. "New sale 2". */
export function docTabLabel(docType: DocType, name: string, n: number, isNew: boolean, t: T) {
  const { newTitle, icon } = appearance[docType];
  const kind = t(DocTypeSpecs.of(docType).titleId as PlainMessageId);
  const number = name.trim();
  // With the type "Sale", "INV-7" becomes "Sale INV-7", but "Sale 7" stays as it is, so the type
  // is not shown twice.
  if (number) return { icon, title: number.startsWith(kind) ? number : `${kind} ${number}` };
  return { icon, title: isNew ? t(newTitle, { n }) : kind };
}
