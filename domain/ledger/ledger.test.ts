/*
 * Checks the ledger through its public functions, with journals written as short text. `post`
 * fills in common facts, `Ledger.post` builds the entry, and `asText` turns it back into words
 * that a table row can state in full. `line` goes the other way and builds journal lines from text
 * for the reversal and equality tests. Separate tests cover refused input, stock movements,
 * reversals and the comparison of entries. Amounts are bigint minor units throughout.
 */
import { expect, test } from 'vitest';
import { Decimal, zero } from '../money/decimal';
import { JournalLine } from './journalLine';
import { Ledger } from './ledger';
import { type PostingInput, type PostingTotals, parsePostingDocType, type ReceiptSplit } from './posting';

/** Reads a journal line such as "Dr AR P 1000": side, account, party or bank account if there is one, and amount. */
function line(text: string): JournalLine {
  const words = text.split(' ');
  const [side, accountCode = ''] = words;
  // Four words mean that a holder is named. "Cr SALES 600" has three, so the holder stays
  // undefined and `JournalLine` stores an empty id.
  const holder = words.length === 4 ? words[2] : undefined;
  // The same word is a bank account id for BANK and a party id for any other account. The amount
  // is the last word, so it is found with or without a holder.
  return new JournalLine({
    accountCode,
    ...(accountCode === 'BANK' ? { bankAccountId: holder } : { partyId: holder }),
    [side === 'Dr' ? 'debitMinor' : 'creditMinor']: BigInt(words.at(-1) ?? ''),
  });
}

/**
 * Keeps the order of the given lines, so the expected text also fixes the sort order. A line has
 * either a debit or a credit, and the other amount is 0n, which is falsy and selects the side and
 * the amount. The filter drops the empty holder, which would otherwise leave two spaces in a row.
 */
const asText = (lines: readonly JournalLine[]) =>
  lines.map((each) =>
    [
      each.debitMinor ? 'Dr' : 'Cr',
      each.accountCode,
      each.partyId || each.bankAccountId,
      each.debitMinor || each.creditMinor,
    ]
      .filter((word) => word !== '')
      .join(' '),
  );

type Facts = Partial<Omit<PostingInput, 'totals'>> & { docType: PostingInput['docType'] };

/**
 * `facts` is spread after the defaults, so a case can replace them, for example with `partyId: ''`
 * to test a payment without a party.
 */
const post = (facts: Facts, totals: PostingTotals) =>
  Ledger.post({ paymentMode: 'credit', partyId: 'P', branchId: 'G', ...facts, totals });

const split = (mode: string, amountMinor: bigint, bankAccountId?: string): ReceiptSplit => ({
  mode,
  amountMinor,
  bankAccountId,
});

/**
 * 100000 + 9000 + 9000 = 118000. The parts must add up to the total, because `post` refuses an
 * entry that does not balance.
 */
const taxed = { taxableTotalMinor: 100000n, cgstMinor: 9000n, sgstMinor: 9000n, grandTotalMinor: 118000n };
/**
 * The receipts must add up to `receivedMinor`, here 20000 + 30000 = 50000, or the posting is
 * refused with `received_split_mismatch`.
 */
const partPaid = { ...taxed, receivedMinor: 50000n, receipts: [split('cash', 20000n), split('cheque', 30000n)] };
/**
 * The total leaves out the 18000 of tax, since under reverse charge it is not owed to the
 * supplier. The entry still balances because the tax is both debited as input tax and credited as
 * reverse charge tax.
 */
const byIgst = { taxableTotalMinor: 100000n, igstMinor: 18000n, grandTotalMinor: 100000n, reverseCharge: true };

// Each row holds a title, facts, totals and the whole expected journal. Lines are sorted by
// account, party and bank account, then by debit amount, so a credit comes before a debit of the
// same holder, as in "Cr AR P 50000, Dr AR P 118000". In the row with charges and discount, sales
// are 100040 - 1000 - 5000 = 94040. The credits 94040 + 5000 + 500 = 99540 equal the debits 99500
// + 40, because the negative round-off moves to the debit side.
test.each<[string, Facts, PostingTotals, string]>([
  [
    'a sale on credit, partly paid in cash and by cheque',
    { docType: 'sale' },
    partPaid,
    'Cr AR P 50000, Dr AR P 118000, Dr CASH 20000, Dr CHQ_UNDEPOSITED 30000, Cr GST_OUT_CGST 9000, Cr GST_OUT_SGST 9000, Cr SALES 100000',
  ],
  [
    'its return, with all sides reversed and a refund by cheque',
    { docType: 'credit_note' },
    partPaid,
    'Cr AR P 118000, Dr AR P 50000, Cr CASH 20000, Cr CHQ_UNWITHDRAWN 30000, Dr GST_OUT_CGST 9000, Dr GST_OUT_SGST 9000, Dr SALES 100000',
  ],
  [
    'a cash sale without a party in the journal',
    { docType: 'sale', paymentMode: 'cash' },
    taxed,
    'Dr CASH 118000, Cr GST_OUT_CGST 9000, Cr GST_OUT_SGST 9000, Cr SALES 100000',
  ],
  [
    'charges, discount, levy and a total rounded down',
    { docType: 'sale', paymentMode: 'bank' },
    {
      taxableTotalMinor: 100040n,
      chargesTaxableMinor: 5000n,
      docDiscountMinor: 1000n,
      otherMinor: 500n,
      roundOffMinor: -40n,
      grandTotalMinor: 99500n,
      bankAccountId: 'B',
    },
    'Dr BANK B 99500, Cr CHARGES_SALE 5000, Cr OTHER_TAX_OUT 500, Dr ROUND_OFF 40, Cr SALES 94040',
  ],
  [
    'a sale paid with loyalty points alone',
    { docType: 'sale' },
    { taxableTotalMinor: 500n, grandTotalMinor: 500n, loyaltyMinor: 500n },
    'Dr LOYALTY_REDEEMED 500, Cr SALES 500',
  ],
  [
    'an advance on an order',
    { docType: 'sale_order' },
    { grandTotalMinor: 90000n, receivedMinor: 20000n },
    'Dr CASH 20000, Cr ORDER_ADV_IN 20000',
  ],
  [
    'the bill that uses the advance',
    { docType: 'sale' },
    { taxableTotalMinor: 90000n, grandTotalMinor: 90000n, receivedMinor: 20000n, receipts: [split('advance', 20000n)] },
    'Cr AR P 20000, Dr AR P 90000, Dr ORDER_ADV_IN 20000, Cr SALES 90000',
  ],
  [
    'an advance paid on a purchase order',
    { docType: 'purchase_order' },
    { grandTotalMinor: 90000n, receivedMinor: 20000n, receivedMode: 'upi', bankAccountId: 'B' },
    'Cr BANK B 20000, Dr ORDER_ADV_OUT 20000',
  ],
  ['an order without money', { docType: 'sale_order' }, taxed, ''],
  [
    'a purchase with one of two lines blocked',
    { docType: 'purchase' },
    {
      taxableTotalMinor: 150000n,
      cgstMinor: 12000n,
      sgstMinor: 12000n,
      blockedCgstMinor: 3000n,
      blockedSgstMinor: 3000n,
      grandTotalMinor: 174000n,
    },
    'Cr AP P 174000, Dr GST_IN_CGST 9000, Dr GST_IN_SGST 9000, Dr PURCHASES 156000',
  ],
  [
    'a purchase under reverse charge',
    { docType: 'purchase' },
    byIgst,
    'Cr AP P 100000, Dr GST_IN_IGST 18000, Cr GST_RCM_IGST 18000, Dr PURCHASES 100000',
  ],
  [
    'a tax other than GST under reverse charge, which is not posted',
    { docType: 'debit_note' },
    { ...byIgst, otherMinor: 700n },
    'Dr AP P 100000, Cr GST_IN_IGST 18000, Dr GST_RCM_IGST 18000, Cr PURCHASES 100000',
  ],
  [
    'an expense on credit, partly paid',
    { docType: 'expense' },
    { ...taxed, expenseAccountCode: 'RENT', receivedMinor: 18000n },
    'Cr AP P 118000, Dr AP P 18000, Cr CASH 18000, Dr GST_IN_CGST 9000, Dr GST_IN_SGST 9000, Dr RENT 100000',
  ],
  [
    'an expense paid in two ways',
    { docType: 'expense', paymentMode: 'cash' },
    {
      taxableTotalMinor: 500n,
      grandTotalMinor: 500n,
      expenseAccountCode: 'RENT',
      receipts: [split('cash', 200n), split('upi', 300n, 'B')],
    },
    'Cr BANK B 300, Cr CASH 200, Dr RENT 500',
  ],
  [
    'an expense in cash ignores the received amount',
    { docType: 'expense', paymentMode: 'cash' },
    { taxableTotalMinor: 500n, grandTotalMinor: 500n, expenseAccountCode: 'RENT', receivedMinor: 100n },
    'Cr CASH 500, Dr RENT 500',
  ],
  [
    'a payment in, with a discount and an exchange loss',
    { docType: 'payment_in', paymentMode: 'bank' },
    { amountMinor: 100000n, discountMinor: 2000n, fxDiffMinor: -500n, bankAccountId: 'B' },
    'Cr AR P 102500, Dr BANK B 100000, Dr DISC_ALLOWED 2000, Dr FX_LOSS 500',
  ],
  [
    'a payment out, with a discount and an exchange gain',
    { docType: 'payment_out', paymentMode: 'cash' },
    {
      amountMinor: 100000n,
      discountMinor: 2000n,
      fxDiffMinor: 500n,
      receipts: [split('card', 60000n, 'B'), split('upi', 40000n, 'B')],
    },
    'Dr AP P 102500, Cr BANK B 100000, Cr DISC_RECV 2000, Cr FX_GAIN 500',
  ],
])('%s', (_, facts, totals, journal) => {
  // An entry without lines joins to an empty string, which is what the order without money
  // expects.
  expect(asText(post(facts, totals).journal).join(', ')).toBe(journal);
});

// Some rows sit exactly on a limit. Receipts of -5 and 5 add up to the received 0, but each part
// is checked on its own, so the negative one is still refused. Loyalty of 118000 may cover the
// whole bill, but then nothing is left to pay and even 1 received is too much. The bank account is
// checked before the balance of the entry.
test.each<[string, Facts, PostingTotals]>([
  ['loyalty_negative', { docType: 'sale' }, { ...taxed, loyaltyMinor: -1n }],
  ['loyalty_not_sale', { docType: 'purchase' }, { ...taxed, loyaltyMinor: 1n }],
  ['loyalty_exceeds_total', { docType: 'sale' }, { ...taxed, loyaltyMinor: 118001n }],
  ['received_negative', { docType: 'sale' }, { ...taxed, receivedMinor: -1n }],
  ['received_negative', { docType: 'sale' }, { ...taxed, receipts: [split('cash', -5n), split('cash', 5n)] }],
  ['received_split_mismatch', { docType: 'sale' }, { ...taxed, receivedMinor: 6n, receipts: [split('cash', 5n)] }],
  ['received_on_paid_sale', { docType: 'sale', paymentMode: 'cash' }, { ...taxed, receivedMinor: 1n }],
  ['received_exceeds_total', { docType: 'sale' }, { ...taxed, loyaltyMinor: 118000n, receivedMinor: 1n }],
  ['advance_on_return', { docType: 'credit_note' }, { ...taxed, receivedMinor: 1n, receivedMode: 'advance' }],
  [
    'advance_on_order',
    { docType: 'purchase_order' },
    { ...taxed, receivedMinor: 1n, receipts: [split('advance', 1n)] },
  ],
  ['discount_negative', { docType: 'payment_in' }, { amountMinor: 5n, discountMinor: -1n }],
  ['expense_account_required', { docType: 'expense' }, taxed],
  ['payment_out requires a party', { docType: 'payment_out', partyId: '' }, { amountMinor: 5n }],
  ['bank_account_required', { docType: 'sale', paymentMode: 'bank' }, taxed],
  ['unbalanced entry: debit 118001 != credit 118000', { docType: 'sale' }, { ...taxed, grandTotalMinor: 118001n }],
])('refuses: %s', (message, facts, totals) => {
  // The message is the refusal code unless `PostingError` is given a text of its own, as for the
  // missing party and the unbalanced entry.
  expect(() => post(facts, totals)).toThrow(expect.objectContaining({ name: 'PostingError', message }));
});

test('an unknown document type is refused', () => {
  // The switch in `post` checks unknown types at compile time only, so refusing a name at run time
  // is the parser's part.
  expect(() => parsePostingDocType('estimate')).toThrow('unknown doc_type: estimate');
});

test('stock moves include free goods, and can be reversed', () => {
  const item = { branchId: 'G', qty: new Decimal(2) };
  // Only two of the four lines move stock: one has no item id, and the tea has neither a quantity
  // nor free goods. The first soap line gives -(2 + 1) = -3, the last one -2 without a batch.
  const { stock } = post(
    {
      docType: 'sale',
      lines: [
        { ...item, itemId: 'soap', freeQty: new Decimal(1), batchId: 'b1' },
        { ...item, itemId: '' },
        { ...item, itemId: 'tea', qty: zero },
        { ...item, itemId: 'soap', batchId: null },
      ],
    },
    taxed,
  );
  // Quantities are compared as text, so the expected values can be plain strings instead of
  // `Decimal` objects.
  expect(stock.map((move) => ({ ...move, qtyDelta: String(move.qtyDelta) }))).toEqual([
    { itemId: 'soap', branchId: 'G', qtyDelta: '-3', batchId: 'b1' },
    { itemId: 'soap', branchId: 'G', qtyDelta: '-2' },
  ]);
  // Batch is part of the key, so the two soap movements are not merged into one of 5.
  expect(Ledger.reverseStock(stock).map(({ qtyDelta }) => String(qtyDelta))).toEqual(['3', '2']);
  // Movements together with their reversal net to 0 (-3 + 3 and -2 + 2), and such nets are dropped
  // instead of being returned as zero movements.
  expect(Ledger.reverseStock([...stock, ...Ledger.reverseStock(stock)])).toEqual([]);
});

test('a reversal has one line for each account, party and bank', () => {
  const posted = ['Dr AR P 1000', 'Cr AR P 400', 'Cr SALES 600', 'Dr BANK A 5', 'Cr BANK B 5'].map(line);
  const reversed = Ledger.reversal(posted);
  // The two AR lines net to a debit of 1000 - 400 = 600, which becomes one credit of 600. Banks A
  // and B stay apart although their amounts would cancel out.
  expect(asText(reversed)).toEqual(['Cr AR P 600', 'Cr BANK A 5', 'Dr BANK B 5', 'Dr SALES 600']);
  expect(Ledger.reversal([...posted, ...reversed])).toEqual([]);
});

test('entries are equal in any order, and only with the same lines', () => {
  const lines = ['Dr AR P 10', 'Cr SALES 10'].map(line);
  // Both sides are sorted before they are compared, so the order of the input does not matter.
  expect(Ledger.equal(lines, lines.toReversed())).toBe(true);
  // The amounts and accounts match here, and the party alone makes the entries differ.
  expect(Ledger.equal(lines, ['Dr AR Q 10', 'Cr SALES 10'].map(line))).toBe(false);
  // The lengths are compared first. Without that, an entry would equal a longer one that merely
  // starts with the same sorted lines.
  expect(Ledger.equal(lines, lines.slice(1))).toBe(false);
});
