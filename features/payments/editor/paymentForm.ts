import { PartyRepository } from '@/data/parties/partyRepository';
import { linksQuery, mapLinks } from '@/data/payments/allocations';
import { mapPaymentOrNull, type Payment, paymentQuery } from '@/data/payments/payment';
import type { DbReader } from '@/data/store/database';
import { readQuery } from '@/data/store/readQuery';
import type { AllocationRow } from '@/domain/documents/allocation';
import { editorFromPayment } from './editorFromPayment';
import type { PaymentEditorState } from './paymentState';

/** A form without the party's name is better than none. */
export async function partyNameOf(db: DbReader, id: string | null): Promise<string> {
  const party = id && readQuery(db, PartyRepository.partyQuery(id), PartyRepository.mapPartyOrNull).catch(() => null);
  return (party && (await party)?.name) || '';
}

export async function paymentForm(db: DbReader, payment: Payment, links: readonly AllocationRow[]) {
  return editorFromPayment(payment, links, await partyNameOf(db, payment.partyId));
}

/** The form of a payment as it is stored at this moment; null when it is gone. */
export async function readPaymentForm(db: DbReader, id: string): Promise<PaymentEditorState | null> {
  const payment = await readQuery(db, paymentQuery(id), mapPaymentOrNull);
  return payment && paymentForm(db, payment, await readQuery(db, linksQuery(id), mapLinks));
}
