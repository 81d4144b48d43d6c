import type { PaymentLinkInput } from '@/data/finalizer/documents/documentInput';
import { Perm } from '@/domain/company/permissions';
import { DocTypeSets, moneyWay } from '@/domain/documents/docTypeSets';
import type { EditorSession } from './editorSession';
import type { EditorSetup } from './useEditorSetup';

/** Whether payments can settle a document of this type, and the user may link them. */
export const mayLinkPayments = (docType: string, { can }: Pick<EditorSetup, 'can'>): boolean =>
  DocTypeSets.payable.has(docType) && can(moneyWay(docType) === 'in' ? Perm.paymentsIn : Perm.paymentsOut);

/**
 * The payments that settle a refused bill again. Empty while the form has another party or firm, since their payments
 * cannot settle the bill.
 */
export function paymentsAgain({
  state,
  settledAgain,
}: Pick<EditorSession, 'state' | 'settledAgain'>): readonly PaymentLinkInput[] {
  const isSame = settledAgain?.partyId === state.partyId && settledAgain.firmId === state.firmId;
  return isSame ? settledAgain.payments : [];
}
