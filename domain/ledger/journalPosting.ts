import { DocTypeSets } from '../documents/docTypeSets';
import { Accounts } from './accounts';
import { Builder } from './journalBuilder';
import { type ChequeAccount, groupRows, type MoneyRow, noAdvance, paymentRows, settledOnBill } from './moneyRows';
import {
  type CompleteTotals,
  completeTotals,
  type PostingDocType,
  PostingError,
  type PostingInput,
  type PostingResult,
} from './posting';

type Posting = PostingInput & { totals: CompleteTotals };

const { chqUndeposited, chqUnwithdrawn } = Accounts;

function checkLoyalty({ docType, totals }: Posting): void {
  if (totals.loyaltyMinor < 0n) throw new PostingError('loyalty_negative');
  if (totals.loyaltyMinor !== 0n && !DocTypeSets.loyalty.has(docType)) {
    throw new PostingError('loyalty_not_sale');
  }
  if (totals.loyaltyMinor > totals.grandTotalMinor) throw new PostingError('loyalty_exceeds_total');
}

/** The account that a document is settled with: cash, a bank account, or the party's own account for credit. */
function settlement({ paymentMode, partyId, totals }: Posting, partyAccount: string) {
  if (paymentMode === 'cash') return { accountCode: Accounts.cash };
  if (paymentMode === 'bank') return { accountCode: Accounts.bank, bankAccountId: totals.bankAccountId };
  return { accountCode: partyAccount, partyId };
}

const netMinor = (totals: CompleteTotals) => totals.taxableTotalMinor - totals.docDiscountMinor;

function blockedMinor(totals: CompleteTotals): bigint {
  return totals.blockedCgstMinor + totals.blockedSgstMinor + totals.blockedIgstMinor + totals.blockedCessMinor;
}

/** Posts a sale, or a credit note if `entry` is mirrored. */
function postSale(entry: Builder, doc: Posting, chequeAccount: ChequeAccount): void {
  const { totals, partyId } = doc;
  const billMinor = totals.grandTotalMinor - totals.loyaltyMinor;
  const settled = settlement(doc, Accounts.ar);
  entry.debit(settled.accountCode, billMinor, settled);
  entry.debit(Accounts.loyaltyRedeemed, totals.loyaltyMinor);
  entry.credit(Accounts.sales, netMinor(totals) - totals.chargesTaxableMinor);
  entry.credit(Accounts.chargesSale, totals.chargesTaxableMinor);
  entry.credit(Accounts.gstOutCgst, totals.cgstMinor);
  entry.credit(Accounts.gstOutSgst, totals.sgstMinor);
  entry.credit(Accounts.gstOutIgst, totals.igstMinor);
  entry.credit(Accounts.gstOutCess, totals.cessMinor);
  entry.credit(Accounts.otherTaxOut, totals.otherMinor);
  entry.credit(Accounts.roundOff, totals.roundOffMinor);
  for (const row of settledOnBill(totals, doc.paymentMode, billMinor, chequeAccount)) {
    entry.debit(row.accountCode, row.amountMinor, row);
  }
  entry.credit(Accounts.ar, totals.receivedMinor, { partyId });
  entry.stock(doc.lines ?? [], -1);
}

function debitInputTax(entry: Builder, totals: CompleteTotals): void {
  entry.debit(Accounts.gstInCgst, totals.cgstMinor - totals.blockedCgstMinor);
  entry.debit(Accounts.gstInSgst, totals.sgstMinor - totals.blockedSgstMinor);
  entry.debit(Accounts.gstInIgst, totals.igstMinor - totals.blockedIgstMinor);
  entry.debit(Accounts.gstInCess, totals.cessMinor - totals.blockedCessMinor);
}

/** Posts a purchase, or a debit note if `entry` is mirrored. */
function postPurchase(entry: Builder, doc: Posting, chequeAccount: ChequeAccount): void {
  const { totals } = doc;
  const settled = settlement(doc, Accounts.ap);
  entry.credit(settled.accountCode, totals.grandTotalMinor, settled);
  entry.debit(Accounts.purchases, netMinor(totals) - totals.chargesTaxableMinor + blockedMinor(totals));
  entry.debit(Accounts.chargesPurchase, totals.chargesTaxableMinor);
  debitInputTax(entry, totals);
  if (totals.reverseCharge) {
    entry.credit(Accounts.gstRcmCgst, totals.cgstMinor);
    entry.credit(Accounts.gstRcmSgst, totals.sgstMinor);
    entry.credit(Accounts.gstRcmIgst, totals.igstMinor);
    entry.credit(Accounts.gstRcmCess, totals.cessMinor);
  } else {
    // Without reverse charge, taxes other than GST are posted as well. Under reverse charge they are not part of the
    // total, so a line for them would leave the entry unbalanced.
    entry.debit(Accounts.otherTaxIn, totals.otherMinor);
  }
  entry.debit(Accounts.roundOff, totals.roundOffMinor);
  payOnBill(entry, doc, chequeAccount);
  entry.stock(doc.lines ?? [], 1);
}

/** Posts the money that was paid or received on a purchase, debit note or expense itself, not by a linked payment. */
function payOnBill(entry: Builder, { totals, paymentMode, partyId }: Posting, chequeAccount: ChequeAccount): void {
  const rows = settledOnBill(totals, paymentMode, totals.grandTotalMinor, chequeAccount);
  creditRows(entry, rows);
  entry.debit(Accounts.ap, totals.receivedMinor, { partyId });
}

function creditRows(entry: Builder, rows: readonly MoneyRow[]): void {
  for (const row of rows) entry.credit(row.accountCode, row.amountMinor, row);
}

function postExpense(entry: Builder, doc: Posting): void {
  const { totals } = doc;
  if (totals.expenseAccountCode === '') throw new PostingError('expense_account_required');
  entry.debit(totals.expenseAccountCode, netMinor(totals) + blockedMinor(totals));
  debitInputTax(entry, totals);
  entry.debit(Accounts.otherTaxIn, totals.otherMinor);
  entry.debit(Accounts.roundOff, totals.roundOffMinor);
  if (doc.paymentMode !== 'credit' && totals.receipts.length > 0) {
    creditRows(entry, groupRows(totals.receipts, totals.grandTotalMinor, chqUnwithdrawn));
    return;
  }
  const settled = settlement(doc, Accounts.ap);
  entry.credit(settled.accountCode, totals.grandTotalMinor, settled);
  if (doc.paymentMode === 'credit') payOnBill(entry, doc, chqUnwithdrawn);
}

/** Posts only the money that was received or paid on an order, as an advance. The order itself is not posted. */
function postOrder(entry: Builder, { totals }: Posting, chequeAccount: ChequeAccount, advanceAccount: string): void {
  noAdvance(totals, 'advance_on_order');
  for (const row of settledOnBill(totals, 'credit', totals.grandTotalMinor, chequeAccount)) {
    entry.debit(row.accountCode, row.amountMinor, row);
  }
  entry.credit(advanceAccount, totals.receivedMinor);
}

function postPayment(entry: Builder, doc: Posting): void {
  const { docType, totals, partyId } = doc;
  if (partyId === '') throw new PostingError('party_required', `${docType} requires a party`);
  if (totals.discountMinor < 0n) throw new PostingError('discount_negative');
  const incoming = docType === 'payment_in';
  const sign = incoming ? 1n : -1n;
  for (const row of paymentRows(totals, doc.paymentMode, incoming ? chqUndeposited : chqUnwithdrawn)) {
    entry.debit(row.accountCode, sign * row.amountMinor, row);
  }
  entry.debit(incoming ? Accounts.discAllowed : Accounts.discReceived, sign * totals.discountMinor);
  // An exchange gain is a credit for received and paid money alike, so it is subtracted in both cases. With a gain of
  // ₹200, ₹8,500 received settle a debt of ₹8,300, and ₹8,300 paid settle a debt of ₹8,500.
  const settledMinor = sign * (totals.amountMinor + totals.discountMinor) - totals.fxDiffMinor;
  entry.credit(incoming ? Accounts.ar : Accounts.ap, settledMinor, { partyId });
  entry.credit(totals.fxDiffMinor > 0n ? Accounts.fxGain : Accounts.fxLoss, totals.fxDiffMinor);
}

const mirrored: ReadonlySet<PostingDocType> = new Set(['credit_note', 'debit_note', 'purchase_order']);

/**
 * Builds the balanced journal entry and the stock movements of a document or payment. Throws a `PostingError` if it
 * cannot be posted.
 */
export function post(input: PostingInput): PostingResult {
  const doc = { ...input, totals: completeTotals(input.totals) };
  checkLoyalty(doc);
  const entry = new Builder({ mirrored: mirrored.has(doc.docType) });
  switch (doc.docType) {
    case 'sale':
      postSale(entry, doc, chqUndeposited);
      break;
    case 'credit_note':
      noAdvance(doc.totals, 'advance_on_return');
      postSale(entry, doc, chqUnwithdrawn);
      break;
    case 'purchase':
      postPurchase(entry, doc, chqUnwithdrawn);
      break;
    case 'debit_note':
      noAdvance(doc.totals, 'advance_on_return');
      postPurchase(entry, doc, chqUndeposited);
      break;
    case 'expense':
      postExpense(entry, doc);
      break;
    case 'sale_order':
      postOrder(entry, doc, chqUndeposited, Accounts.orderAdvIn);
      break;
    case 'purchase_order':
      postOrder(entry, doc, chqUnwithdrawn, Accounts.orderAdvOut);
      break;
    case 'payment_in':
    case 'payment_out':
      postPayment(entry, doc);
      break;
    default:
      doc.docType satisfies never;
  }
  return entry.result();
}
