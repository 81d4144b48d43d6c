import { PartyRepository } from '@/data/parties/partyRepository';
import { linksQuery, mapLinks } from '@/data/payments/allocations';
import { mapPaymentOrNull, type Payment, paymentQuery } from '@/data/payments/payment';
import type { DbReader } from '@/data/store/database';
import { readQuery } from '@/data/store/readQuery';
import type { AllocationRow } from '@/domain/documents/allocation';
import { editorFromPayment } from './editorFromPayment';
import type { PaymentEditorState } from './paymentState';

/** Returns an empty text if the party can't be read, so that the form still opens. */
export async function partyNameOf(db: DbReader, id: string | null): Promise<string> {
  const party = id && readQuery(db, PartyRepository.partyQuery(id), PartyRepository.mapPartyOrNull).catch(() => null);
  return (party && (await party)?.name) || '';
}

export async function paymentForm(db: DbReader, payment: Payment, links: readonly AllocationRow[]) {
  return editorFromPayment(payment, links, await partyNameOf(db, payment.partyId));
}

/** Reads a stored payment into a form. Returns null if the payment does not exist. */
export async function readPaymentForm(db: DbReader, id: string): Promise<PaymentEditorState | null> {
  const payment = await readQuery(db, paymentQuery(id), mapPaymentOrNull);
  return payment && paymentForm(db, payment, await readQuery(db, linksQuery(id), mapLinks));
}
