import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { GstDocResult, type TaxAmounts } from '@/domain/gst/gstDocument';
import { blockedItc } from '@/domain/gst/inputTaxCredit';
import type { PostingResult } from '@/domain/ledger/posting';
import { Transfer } from '@/domain/ledger/transfer';
import { type Decimal, sum } from '@/domain/money/decimal';
import { paiseToRupees, roundToPaisa } from '@/domain/money/paise';
import type { SerialMove } from '@/domain/stock/batchSerial';
import type { Row } from '../store/database';
import { dec, minor, num, str, text } from '../store/rowReaders';
import { inputFromRows } from './documents/draft';
import { kindOf, posts } from './kinds';
import { paymentPosting } from './payments/payments';
import { parseReceivedSplit, receivedOf } from './payments/splits';
import { ledgerPosting, type Postable, serialPostings } from './posting';

// These functions derive the postings of a stored record from the record's own rows, since settings and master data may
// have changed. The service uses them to check uploads.

export interface StoredPosting extends PostingResult {
  readonly serials: readonly SerialMove[];
}

const nothing: StoredPosting = { journal: [], stock: [], serials: [] };

const money = (row: Row, column: string): Decimal => paiseToRupees(minor(row, column));

const taxes = ['cgst', 'sgst', 'igst', 'cess', 'other'] as const;
const taxesBy = (value: (tax: (typeof taxes)[number]) => Decimal) =>
  Object.fromEntries(taxes.map((tax) => [tax, value(tax)])) as TaxAmounts;

function resultOf(document: Row, lines: readonly Row[]): GstDocResult {
  const charges = lines.filter((line) => line.kind === 'charge');
  return new GstDocResult({
    lines: lines.map((line) => ({
      foreignTotal: num(line, 'foreign_total'),
      taxable: num(line, 'taxable'),
      ...taxesBy((tax) => num(line, tax)),
    })),
    taxableTotal: num(document, 'taxable_total'),
    chargesTaxable: sum(charges.map((line) => num(line, 'taxable'))),
    ...taxesBy((tax) => money(document, `${tax}_minor`)),
    docDiscount: roundToPaisa(num(document, 'doc_discount').times(dec(document, 'exchange_rate') ?? 1)),
    roundOff: money(document, 'round_off_minor'),
    grandTotal: money(document, 'grand_total_minor'),
    grandTotalMinor: minor(document, 'grand_total_minor'),
    foreignGrandTotalMinor: 0n,
  });
}

/**
 * Returns the possible postings of a stored document. Purchases, debit notes and expenses have two, with and without
 * input tax credit, since older documents do not store whether the firm could claim it.
 */
export function postingsOfDocument(document: Row, lines: readonly Row[], paidInto: string): StoredPosting[] {
  const stored = inputFromRows(document, lines);
  const input = {
    ...stored,
    // A bill that was paid in full by bank stores no received amount, only the bank account. If it lacks the account,
    // `paidInto` is used.
    ...(receivedOf(stored) === 0n && {
      received: { mode: 'bank', bankAccountId: stored.received?.bankAccountId || paidInto },
    }),
    expenseAccountCode: text(document, 'expense_account_code'),
  };
  if (!posts(input.docType, receivedOf(input))) return [nothing];
  const calc = resultOf(document, lines);
  const loyalty = { pointsC: minor(document, 'loyalty_points_c'), valueMinor: minor(document, 'loyalty_value_minor') };
  const bs = input.lines.map(({ serialNos }, index) => ({
    batchId: str(lines[index] ?? {}, 'batch_id'),
    serialNos: serialNos ?? [],
  }));
  const postingWhen = (isBlocked: (line: Row) => boolean): StoredPosting => {
    const postable: Postable = { calc, loyalty, bs, blocked: blockedItc(calc, lines.map(isBlocked)) };
    return { ...ledgerPosting(input, postable), serials: serialPostings(input, postable) };
  };
  if (!DocTypeSets.spent.has(input.docType)) return [postingWhen(() => false)];
  return [postingWhen((line) => text(line, 'itc').startsWith('ineligible')), postingWhen(() => true)];
}

export function postingOfPayment(payment: Row): StoredPosting {
  const posting = paymentPosting(kindOf(payment).docType, {
    partyId: str(payment, 'party_id'),
    branchId: text(payment, 'branch_id'),
    mode: text(payment, 'mode'),
    bankAccountId: str(payment, 'bank_account_id'),
    amountMinor: minor(payment, 'amount_minor'),
    discountMinor: minor(payment, 'discount_minor'),
    rows: parseReceivedSplit(str(payment, 'amount_split')),
  });
  return { ...posting, serials: [] };
}

export function postingOfTransfer(transfer: Row): StoredPosting {
  const journal = Transfer.posting({
    kind: text(transfer, 'kind'),
    amountMinor: minor(transfer, 'amount_minor'),
    fromBankAccountId: text(transfer, 'from_bank_account_id'),
    toBankAccountId: text(transfer, 'to_bank_account_id'),
  });
  return { ...nothing, journal };
}
