import { PartyRepository } from '@/data/parties/partyRepository';
import { linksQuery, mapLinks, type PaymentLinkRow } from '@/data/payments/allocations';
import { mapPaymentOrNull, type Payment, paymentQuery } from '@/data/payments/payment';
import type { DbReader } from '@/data/store/database';
import { readQuery } from '@/data/store/readQuery';
import { editorFromPayment } from './editorFromPayment';
import { linkedTotalMinor, settlesMinor } from './paymentAmounts';
import type { PaymentEditorState } from './paymentState';

/** Returns an empty text if the party can't be read, so that the form still opens. */
export async function partyNameOf(db: DbReader, id: string | null): Promise<string> {
  const party = id && readQuery(db, PartyRepository.partyQuery(id), PartyRepository.mapPartyOrNull).catch(() => null);
  return (party && (await party)?.name) || '';
}

/**
 * The only bill of the payment, if all of the payment is linked to this bill, or the bill is paid in full. Otherwise
 * null, since the user may have typed the linked amount.
 */
function billToFollow(state: PaymentEditorState, links: readonly PaymentLinkRow[]): string | null {
  const [billId = null, otherId] = state.links.keys();
  const isWhole = linkedTotalMinor(state.links) === settlesMinor(state) || links[0]?.balanceMinor === 0n;
  return !otherId && isWhole ? billId : null;
}

/** Fills the form from a stored payment. The link of a payment for one bill then follows a corrected amount. */
export async function paymentForm(
  db: DbReader,
  payment: Payment,
  links: readonly PaymentLinkRow[],
): Promise<PaymentEditorState> {
  const state = editorFromPayment(payment, links, await partyNameOf(db, payment.partyId));
  return { ...state, forBillId: billToFollow(state, links) };
}

/** Reads a stored payment into a form. Returns null if the payment does not exist. */
export async function readPaymentForm(db: DbReader, id: string): Promise<PaymentEditorState | null> {
  const payment = await readQuery(db, paymentQuery(id), mapPaymentOrNull);
  return payment && paymentForm(db, payment, await readQuery(db, linksQuery(id), mapLinks));
}
