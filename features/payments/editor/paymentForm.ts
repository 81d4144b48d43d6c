import { PartyRepository } from '@/data/parties/partyRepository';
import { linksQuery, mapLinks } from '@/data/payments/allocations';
import { mapPaymentOrNull, type Payment, paymentQuery } from '@/data/payments/payment';
import type { DbReader } from '@/data/store/database';
import { readQuery } from '@/data/store/readQuery';
import type { AllocationRow } from '@/domain/documents/allocation';
import { editorFromPayment } from './editorFromPayment';
import { linkedTotalMinor, settlesMinor } from './paymentAmounts';
import type { PaymentEditorState } from './paymentState';

/** Returns an empty text if the party can't be read, so that the form still opens. */
export async function partyNameOf(db: DbReader, id: string | null): Promise<string> {
  const party = id && readQuery(db, PartyRepository.partyQuery(id), PartyRepository.mapPartyOrNull).catch(() => null);
  return (party && (await party)?.name) || '';
}

/** The bill to which all of the payment is linked, with its discount. Null if a part is linked elsewhere, or not at all. */
function billOfWholePayment(state: PaymentEditorState): string | null {
  const [billId = null, otherId] = state.links.keys();
  return !otherId && linkedTotalMinor(state.links) === settlesMinor(state) ? billId : null;
}

/** Fills the form from a stored payment. If it went to one bill as a whole, its link follows a corrected amount. */
export async function paymentForm(
  db: DbReader,
  payment: Payment,
  links: readonly AllocationRow[],
): Promise<PaymentEditorState> {
  const state = editorFromPayment(payment, links, await partyNameOf(db, payment.partyId));
  return { ...state, forBillId: billOfWholePayment(state) };
}

/** Reads a stored payment into a form. Returns null if the payment does not exist. */
export async function readPaymentForm(db: DbReader, id: string): Promise<PaymentEditorState | null> {
  const payment = await readQuery(db, paymentQuery(id), mapPaymentOrNull);
  return payment && paymentForm(db, payment, await readQuery(db, linksQuery(id), mapLinks));
}
