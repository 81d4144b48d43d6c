/*
 * Enters documents into a test shop and compares the reports' rows, figures and totals with sums
 * worked out by hand. Each test opens its own shop through `openShop`, saves bills, payments or
 * transfers through the finalizer, and then reads reports through `table` or `run`. Payments and
 * transfers are entered in minor units, so `100_00n` comes back as the text 100.00. Entries often
 * share one day, and the expected rows then depend on the order in which they were saved, so
 * moving a `save` can change a running balance.
 */
import { expect, test } from 'vitest';
import { BankRepository } from '@/data/cashbank/bankRepository';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { Hlc } from '@/data/store/clock';
import { documentInput, line, paymentInput } from '@/data/testing/books';
import { addSetting, shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { cellsIn, openShopOnFile, type Page, sheetsOf } from './testing/reportShop';

// Checks details of reports that the comparisons in `testing/ties.ts` do not cover.

const june = { from: '2025-06-01', to: '2025-06-30' };
/**
 * Documents saved without a `docDate` fall on this day too: the day book of this date lists them.
 */
const date = '2025-06-15';
const owner = { orgId: shop.orgId, companyId: shop.companyId };
const { bankId, otherBankId } = shop;

/**
 * Adds two helpers to the shop. `save` finalizes a document and returns its id, and `table` runs a
 * report and flattens each row into one text. In that text an empty cell is a dash, and an
 * object's values are joined by slashes, as in bank_to_bank/to/Savings account. Params given to
 * `table` override June and the day.
 */
async function openShop() {
  const books = await openShopOnFile();
  // Rounding off is disabled by default, so totals such as 476.20 keep their decimals. `more` is
  // spread last and may override it.
  const save = async (type: DocumentInput['docType'], more: Partial<DocumentInput> = {}) =>
    (await books.finalizer.finalizeNew(documentInput(type, { roundOff: false, ...more }))).invoiceId;
  /** A report of June, each row as one text. */
  const table = async (id: string, columns: string, params: Record<string, string> = {}) =>
    cellsIn((await books.run(id, { ...june, date, ...params })).rows, ...columns.split(' ')).map((cells) =>
      cells.map((cell) => (cell && typeof cell === 'object' ? Object.values(cell).join('/') : (cell ?? '-'))).join(' '),
    );
  return { ...books, save, table };
}

// The entries mix what counts as money with what does not: a cheque, an order without an advance
// and a cancelled sale must all stay out of the day book.
test('the day book, the cash flow and a bank statement follow the money', async () => {
  const { db, finalizer, save, table, run } = await openShop();
  const banks = new BankRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
  const fields = {
    name: 'Current',
    bankName: '',
    accountNo: '',
    ifsc: '',
    upiId: '',
    holderName: '',
    printUpiQr: false,
    printDetails: false,
  };
  // The opening amount is dated within the period, so the bank statement must show it as a row of
  // its own and not as part of the balance brought forward.
  await banks.save({ ...owner, id: bankId, fields, opening: { amountMinor: 500_00n, asOf: june.from } });
  // Paid the day before June starts, so this 70.00 reaches the June statement only as the balance
  // brought forward.
  await finalizer.finalizePayment(paymentInput(70_00n, { payDate: '2025-05-31', mode: 'upi', bankAccountId: bankId }));
  // The bill is for 118.00, but the day book counts 100.00, because the 18.00 paid by cheque is
  // left out.
  await save('sale', {
    receivedRows: [
      { mode: 'cash', amountMinor: 100_00n },
      { mode: 'cheque', amountMinor: 18_00n },
    ],
  });
  await save('credit_note', { received: { mode: 'cash', amountMinor: 5_00n } });
  // This belongs to the other firm, so the filters by firm further down have something to tell
  // apart.
  await save('sale_order', { firmId: shop.otherFirmId, received: { mode: 'cash', amountMinor: 30_00n } });
  await save('sale_order');
  await finalizer.cancelInvoice(await save('sale', { paymentMode: 'cash' }), 'a mistake');
  await finalizer.saveTransfer({ ...owner, date, kind: 'cash_to_bank', toBankAccountId: bankId, amountMinor: 40_00n });
  await finalizer.saveTransfer({
    ...owner,
    date,
    kind: 'bank_to_bank',
    fromBankAccountId: bankId,
    toBankAccountId: otherBankId,
    amountMinor: 9_00n,
  });

  // A transfer has its amount in both columns, since it leaves one account and enters another.
  // With no account chosen, both sides are shown.
  expect(await table('day_book', 'doc_type money_in money_out name_label')).toEqual([
    'sale 100.00 - -',
    'credit_note - 5.00 -',
    'sale_order 30.00 - -',
    'cash_to_bank 40.00 40.00 -',
    'bank_to_bank 9.00 9.00 bank_to_bank',
  ]);
  // Money in is 100 + 30 + 40 + 9 = 179, and money out is 5 + 40 + 9 = 54. The transfers cancel
  // out in the net, which is 100 - 5 + 30 = 125.
  expect((await run('day_book', { date })).figures).toEqual({
    money_in: '179.00',
    money_out: '54.00',
    net: '125.00',
    count: 5,
  });
  // Reads the day book for a single account and puts the net figure after the rows, so one
  // comparison covers both.
  const ofAccount = async (key: string, day = date) => {
    const filters = JSON.stringify({ payment_types: { kind: 'list', values: [key] } });
    const { net } = (await run('day_book', { date: day, filters })).figures;
    return [...(await table('day_book', 'doc_type money_in money_out', { date: day, filters })), net];
  };
  // Seen from one account, a transfer has only one side. Cash ends at 100 - 5 + 30 - 40 = 85, and
  // the transfer between banks is not listed.
  expect(await ofAccount('cash')).toEqual([
    'sale 100.00 -',
    'credit_note - 5.00',
    'sale_order 30.00 -',
    'cash_to_bank - 40.00',
    '85.00',
  ]);
  expect(await ofAccount(bankId)).toEqual(['cash_to_bank 40.00 -', 'bank_to_bank - 9.00', '31.00']);
  // On the first of June the bank account has just its opening amount, which the day book lists as
  // money in.
  expect(await ofAccount(bankId, june.from)).toEqual(['party_opening 500.00 -', '500.00']);
  expect(await table('day_book', 'doc_type', { firm_id: shop.otherFirmId })).toEqual(['sale_order']);
  // Neither the other firm's 30.00 nor the transfer to the bank, which was saved without a firm,
  // is in this firm's cash flow.
  expect(await table('cash_flow', 'party_name running', { firm_id: shop.firmId })).toEqual([
    'Asha 100.00',
    'Asha 95.00',
  ]);
  // The filter hides rows but must not change the balance. The one row left still shows 100 - 5 +
  // 30 - 40 = 85, while cash in and cash out add up only the rows that are listed.
  const filters = JSON.stringify({ cash_out: { kind: 'number', op: 'gt', value: '10' } });
  const filtered = await run('cash_flow', { ...june, filters });
  expect([cellsIn(filtered.rows, 'party_name', 'running'), filtered.figures]).toEqual([
    [['Current', '85.00']],
    { opening: '0.00', cash_in: '0.00', cash_out: '40.00', closing: '85.00' },
  ]);
  // The balance goes 70, then 70 + 500 = 570, then 610 after the deposit and 601 after the
  // withdrawal. The text cash_to_bank/ ends in a slash because the second part of its description
  // is empty.
  expect(await table('bank_statement', 'description withdrawal deposit balance', { bank_account_id: bankId })).toEqual([
    'forward - - 70.00',
    'opening - - 570.00',
    'cash_to_bank/ - 40.00 610.00',
    'bank_to_bank/to/Savings account 9.00 - 601.00',
  ]);
  // The opening 500.00 and the 70.00 brought forward are not deposits, so the total is 40.00.
  expect((await run('bank_statement', { ...june, bank_account_id: bankId })).totals).toEqual({
    withdrawal: '9.00',
    deposit: '40.00',
  });
});

test("a bill's discount is divided among its items, charges do not count as items, and returns are subtracted", async () => {
  const { save, table, write } = await openShop();
  write('categories', 'wash', { name: 'Washing' });
  write('items', shop.soap, { category_id: 'wash' });
  // The category is written both on the item and as a link of its own. The step near the end of
  // the test needs the link, as it adds a second one.
  write('item_categories', 'soap-wash', { item_id: shop.soap, category_id: 'wash' });
  write('party_groups', 'near', { name: 'Nearby' });
  write('parties', shop.customer, { group_id: 'near' });
  // Three pieces at 100 less 100 are 200, or 236 with 18% tax. The free piece adds to the quantity
  // of some reports, but not to the amount.
  const soap = line('plain', '3', { freeQty: toDecimal('1'), discount: toDecimal('100') });
  // A line without an item. If it took a share of the bill's discount, the shares of soap and oil
  // would be smaller.
  const packing = { ...line('plain', '1'), itemId: null, kind: 'charge', description: 'Packing' } as const;
  // With tax the items are worth 236 and 280, so their shares of the bill's discount are 23.60 and 28.00.
  await save('sale', { lines: [soap, line('oil', '1'), packing], docDiscount: toDecimal('51.6') });
  await save('credit_note', { lines: [line('plain', '1', { discount: toDecimal('10') })] });
  // The bill is in dollars, and reports are in the company's currency. The line's discount of 1
  // counts as 80, and the bill's discount of 0.5 as 40.
  const dollars = { currency: 'USD', exchangeRate: toDecimal('80'), docDiscount: toDecimal('0.5') };
  await save('sale', {
    ...dollars,
    partyId: null,
    paymentMode: 'cash',
    billingName: 'A visitor',
    lines: [line('oil', '1', { unitPrice: '5', discount: toDecimal('1') })],
  });
  // Bought in pieces of a box of twelve, so 6 pieces must be reported as 0.5 of the item's own
  // unit.
  await save('purchase', {
    lines: [line('cup', '6', { unitCode: 'PCS', unitFactor: toDecimal('12'), unitPrice: '10' })],
  });

  // The visitor's bill gives 80 + 40 = 120. Asha's gives 100 + 51.60, less the 10 on the returned
  // piece, which is 141.60.
  expect(await table('discount', 'party_name sale_discount')).toEqual(['- 120.00', 'Asha 141.60']);
  // For soap the discount is 100 + 23.60 - 10 = 113.60 and the amount 200 - 23.60 - 90 = 86.40.
  // The percentage is taken from their sum: 113.60 of 200 is 56.8. For oil it is 28 + 80 + 40 =
  // 148 of 650, or 22.77.
  expect(await table('item_discount', 'item_name sale_qty sale_amount discount avg_pct')).toEqual([
    'Oil 2 502.00 148.00 22.77',
    'Soap 2 86.40 113.60 56.8',
  ]);
  const withTax = { unitPrice: '118', inclusive: true, discountPct: toDecimal('10') };
  await save('sale', { docDate: '2025-07-01', lines: [line('plain', '1', withTax)] });
  // The price includes tax, and so does its discount: 10% of 118 is 11.80, not 10.
  expect(await table('item_discount', 'discount avg_pct', { from: '2025-07-01', to: '2025-07-31' })).toEqual([
    '11.80 10',
  ]);
  // Three sold less one returned is 2, with the free piece in a column of its own.
  expect(await table('party_items', 'party_name sale_qty sale_free sale_amount', { category_id: 'wash' })).toEqual([
    'Asha 2 1 86.40',
  ]);
  expect(await table('item_by_party', 'item_name purchase_qty purchase_amount', { party_id: shop.supplier })).toEqual([
    'Cup 0.5 60.00',
  ]);
  // Here the free piece is part of the quantity, so soap has 3 where the report by party has 2.
  expect(await table('category_totals', 'category_name sale_qty sale_amount')).toEqual([
    '- 2 502.00',
    'Washing 3 86.40',
  ]);
  // Once its first category is deleted, soap must be counted under the other linked one, although
  // the item still names the deleted category. It must not end up in the row without a category,
  // where oil stays at 2.
  write('categories', 'wash', { name: 'Washing', deleted_at: '2025-06-30' });
  write('categories', 'home', { name: 'Home' });
  write('item_categories', 'soap-home', { item_id: shop.soap, category_id: 'home' });
  expect(await table('category_totals', 'category_name sale_qty')).toEqual(['- 2', 'Home 3']);
  // Asha's bill is 236 + 280 + 118 for the packing, less 51.60, which is 582.40. The return takes
  // off 106.20 and leaves 476.20, so charges do count in a party's total.
  expect(await table('party_totals', 'party_name sale purchase')).toEqual([
    '- 318.40 0.00',
    'Asha 476.20 0.00',
    'Mills 0.00 70.80',
  ]);
  expect(await table('group_totals', 'group_name parties sale')).toEqual(['- 1 318.40', 'Nearby 1 476.20']);
  // A negative balance is money that the shop owes: 6 pieces at 10 plus 18% tax are 70.80.
  expect(await table('all_parties', 'party_name balance last_bill', { balance: 'payable' })).toEqual([
    `Mills -70.80 ${date}`,
  ]);
});

// One piece is 1/12 of a box, which has no exact decimal. Twelve pieces of 0.08333333 add up to
// 0.99999996, so a plain sum would leave a trace of stock where the report must show 0.
test('a box that was sold cup by cup leaves no stock, and no quantity is shown with eight decimals', async () => {
  const { save, table } = await openShop();
  const pieces = (qty: string) => [line('cup', qty, { unitCode: 'PCS', unitFactor: toDecimal('12'), unitPrice: '10' })];
  await save('purchase', { lines: [line('cup', '1')] });
  for (let sold = 0; sold < 12; sold++) await save('sale', { lines: pieces('1') });
  expect(await table('stock_detail', 'qty_in qty_out closing_qty')).toEqual(['1 1 0']);
  expect(await table('item_detail', 'sale_qty closing_qty', { item_id: shop.cup })).toEqual(['1 0']);

  const july = { from: '2025-07-01', to: '2025-07-31' };
  await save('sale', { docDate: july.from, lines: pieces('5') });
  // The filter holds the number as the report shows it. The exact quantity is 5/12 = 0.41666...,
  // so a comparison with the unrounded value would find nothing.
  const asTyped = JSON.stringify({ sale_qty: { kind: 'number', op: 'eq', value: '0.4167' } });
  expect(await table('item_by_party', 'sale_qty', { ...july, filters: asTyped })).toEqual(['0.4167']);
  expect(await table('hsn_summary', 'qty', { ...july, view: 'items' })).toEqual(['0.4167 BOX']);
});

test("an order's advance is listed in the party statement without changing the balance, until its bill is cancelled", async () => {
  const { finalizer, run, table } = await openShop();
  const received = { mode: 'cash', amountMinor: 50_00n };
  await finalizer.finalizeNew(documentInput('sale_order', { received }), { id: 'order' });
  // The bill is paid with the order's advance, so the same 50.00 is on two documents but was
  // received only once.
  const bill = documentInput('sale', {
    receivedRows: [{ mode: 'advance', amountMinor: 50_00n }],
    conversion: { sources: ['order'], bulk: false },
  });
  await finalizer.finalizeNew(bill, { id: 'bill' });
  // This is a function, not a stored page, because the statement is read again after the bill is
  // cancelled.
  const statement = () => run('party_statement', { ...june, party_id: shop.customer, view: 'accounting' });
  const rows = async () => cellsIn((await statement()).rows, 'doc_type', 'debit', 'credit', 'running_balance');
  // The order has its advance on both sides, which leaves the balance at 0. The bill then adds 118
  // - 50 = 68.
  expect(await rows()).toEqual([
    ['sale_order', '50.00', '50.00', '0.00'],
    ['sale', '118.00', '50.00', '68.00'],
  ]);
  // The two rows credit 50.00 each, but money in must count the advance once.
  expect((await statement()).figures).toMatchObject({ money_in: '50.00', closing_balance: '68.00' });
  const orders = () => table('order_list', 'status advance balance', { order_type: 'sale_order' });
  expect(await orders()).toEqual(['order_completed 50.00 0.00']);
  await finalizer.cancelInvoice('bill', 'Returned');
  // With its bill cancelled, the order's row leaves the statement, and the cancelled bill is
  // listed without amounts.
  expect(await rows()).toEqual([['sale_cancelled', null, null, '0.00']]);
  // Cancelling the bill does not reopen the order: it stays completed, and its advance now shows
  // 0.00.
  expect(await orders()).toEqual(['order_completed 0.00 0.00']);
});

test("a party statement names a payment's discount, which changes the balance like money", async () => {
  const { finalizer, ask, run, save } = await openShop();
  await save('sale', { lines: [line('plain', '20')] });
  const rows = [
    { mode: 'cash', amountMinor: 900_00n },
    { mode: 'upi', amountMinor: 100_00n, bankAccountId: bankId, reference: 'U1' },
  ];
  // The discount comes on top of the money: 1000 received and 1085 waived reduce the balance of
  // 2360 to 275.
  await finalizer.finalizePayment(paymentInput(1000_00n, { rows, discountMinor: 1085_00n }));
  await finalizer.finalizePayment(paymentInput(200_00n, { kind: 'out', discountMinor: 50n }));
  await finalizer.finalizePayment(paymentInput(1_00n));
  const params = { ...june, party_id: shop.customer, view: 'simple' };
  const page = await run('party_statement', params);
  const discount = { mode: 'discount', bank: null, reference: null };
  // A discount is expected as the last of a row's payment types. The sale has no payment, hence
  // undefined, and the last payment has no discount, so its last entry is the cash itself.
  expect(page.rows.map((row: Page) => row.payment_types.at(-1))).toEqual([
    undefined,
    { ...discount, amount: '1085.00' },
    { ...discount, amount: '0.50' },
    { mode: 'cash', bank: null, reference: null },
  ]);
  // Only real money is counted here: 1000 + 1 came in and 200 went out, without the discounts of
  // 1085.00 and 0.50.
  expect(page.figures).toMatchObject({ money_in: '1001.00', money_out: '200.00' });
  const columns = ['payment_types', 'received', 'receivable_balance'].map((id) => ({ id, label: id }));
  // These labels replace words inside cells, not column headings. The UPI payment needs none, as
  // it is shown by its bank account and reference.
  const value_labels = { 'mode.cash': 'नकद', 'mode.discount': 'छूट' };
  const { T } = await sheetsOf(await ask('party_statement/export', { params, title: 'T', value_labels, columns }));
  // The slice takes the sale and the three payments and leaves out the sheet's last row. The
  // balance goes 2360, 275, then 275 + 200.50 = 475.50, and 474.50.
  expect(T?.slice(-5, -1)).toEqual([
    [null, 0, 2360],
    ['नकद, Current account (U1), छूट ₹1,085.00', 1000, 275],
    ['नकद, छूट ₹0.50', 200, 475.5],
    ['नकद', 1, 474.5],
  ]);
});

test('a party statement can list challans, which do not change the balance', async () => {
  const { finalizer, save, run } = await openShop();
  await save('sale', { received: { mode: 'cash', amountMinor: 18_00n } });
  await save('challan', { lines: [line('oil', '2')] });
  await finalizer.cancelInvoice(await save('challan'), 'a mistake');
  const params = { ...june, party_id: shop.customer, view: 'accounting' };
  // Without the flag only the sale is listed, so challans must be asked for.
  expect((await run('party_statement', params)).total_rows).toBe(1);
  const statement = await run('party_statement', { ...params, with_challans: '1' }, { details: true });
  // Challans have null and not 0.00 as debit and credit, and repeat the balance of 118 - 18 = 100
  // from the row above them.
  expect(cellsIn(statement.rows, 'doc_type', 'status', 'debit', 'credit', 'running_balance')).toEqual([
    ['sale', 'partial', '118.00', '18.00', '100.00'],
    ['challan', null, null, null, '100.00'],
    ['challan_cancelled', 'cancelled', null, null, '100.00'],
  ]);
  expect(statement.totals).toEqual({ debit: '118.00', credit: '18.00' });
  // The simple view has no totals, while the accounting view adds up debit and credit.
  expect((await run('party_statement', { ...params, view: 'simple' })).totals).toBeNull();
  // The cancelled challan has a row in the statement, but its item is not among the details.
  expect(cellsIn(statement.details, 'doc_type', 'item_name', 'qty')).toEqual([
    ['sale', 'Soap', '1'],
    ['challan', 'Oil', '2'],
  ]);
});

test('the item details of a bill show the sum of all tax rates of a line', async () => {
  const { save, run } = await openShop();
  // Builds a line whose tax consists of named parts. `gst` is the GST rate alone, so a part of
  // kind `other` comes on top of it.
  const levied = (gst: string, ...parts: [kind: 'igst' | 'other', rate: string][]) =>
    line('plain', '1', {
      gstRate: toDecimal(gst),
      taxCode: gst === '0' ? 'none' : 'igst',
      components: parts.map(([kind, rate]) => ({ kind, rate: toDecimal(rate) })),
    });
  await save('sale', {
    lines: [line('plain', '1'), levied('12', ['igst', '12'], ['other', '1']), levied('0', ['other', '2'])],
  });
  const { details } = await run('sale', { ...june }, { details: true });
  // The second line has 12 + 1 = 13%. The third has no GST at all, yet its other tax of 2% must
  // still be shown.
  expect(cellsIn(details, 'tax_pct', 'tax', 'amount')).toEqual([
    [18, '18.00', '118.00'],
    [13, '13.00', '113.00'],
    [2, '2.00', '102.00'],
  ]);
});

test('lists show returns as negative amounts, and have a total only if all rows are of one kind', async () => {
  const { finalizer, save, table, run } = await openShop();
  const invoiceId = await save('sale', { lines: [line('plain', '2')] });
  await finalizer.finalizePayment(paymentInput(200_00n, { links: [{ invoiceId, amountMinor: 200_00n }] }));
  await save('credit_note', { received: { mode: 'cash', amountMinor: 18_00n } });
  await save('purchase');
  await save('debit_note');

  // The linked payment of 200 leaves 36 of the bill open. On the return every amount is negative,
  // including the 18 that was paid back.
  const bills = ['sale 236.00 200.00 36.00', 'credit_note -118.00 -18.00 -100.00'];
  expect(await table('sale', 'doc_type total received balance')).toEqual(bills);
  expect(await table('purchase', 'doc_type total')).toEqual(['purchase 118.00', 'debit_note -118.00']);
  expect(await table('all_transactions', 'doc_type total received balance', { party_id: shop.customer })).toEqual([
    bills[0],
    'payment_in 200.00 200.00 0.00',
    bills[1],
  ]);
  const totals = async (id: string, params = {}) => (await run(id, { ...june, date, ...params })).totals;
  // Because returns are negative, plain sums are right: 236 - 118 = 118, 200 - 18 = 182 and 36 -
  // 100 = -64.
  expect(await totals('sale')).toMatchObject({ total: '118.00', received: '182.00', balance: '-64.00' });
  // Bills and payments in one list would count the same money twice, so there is no total until
  // the list is narrowed to one type.
  expect(await totals('all_transactions')).toBeNull();
  expect(await totals('all_transactions', { doc_type: 'sale' })).toMatchObject({ total: '236.00' });
  expect(await totals('payments')).toMatchObject({ amount: '200.00' });
  await finalizer.finalizePayment(paymentInput(50_00n, { kind: 'out', partyId: shop.supplier }));
  // With money going both ways, the payments have no total any more. The day book still has one,
  // because it keeps two columns: 200 in, and 18 + 50 = 68 out.
  expect([await totals('payments'), await totals('day_book')]).toEqual([
    null,
    { money_in: '200.00', money_out: '68.00' },
  ]);
});

test('expenses count with their tax, and with the points that customers paid with', async () => {
  const { db, save, table, write } = await openShop();
  // The amounts are in minor units: one point is earned for each 10.00 spent and is worth 1.00
  // when redeemed.
  const rules = { enabled: true, earn_amount_per_point: 10_00, redeem_value_per_point: 1_00, expiry_days: 20 };
  for (const [key, value] of Object.entries(rules)) await addSetting(db, `loyalty.${key}`, value);
  write('accounts', 'acc-RENT', { group_code: 'G_DIRECT_EXPENSES' });
  // A second account with the code of `shop.rentAccount`. The expense must still be counted once,
  // as 236.00, and not once for each account.
  write('accounts', 'again', { code: shop.rentAccount, name: 'Rent', type: 'expense', kind: 'ledger' });
  const tea = (qty: string, unitPrice: string) => line('plain', qty, { itemId: null, description: 'Tea', unitPrice });
  await save('expense', { lines: [tea('2', '50'), tea('1', '100')], received: { mode: 'cash', amountMinor: 36_00n } });
  await save('sale', { docDate: '2025-05-30' });
  // The points are given in hundredths, so `800n` is 8 points, which pay 8.00 of the bill.
  await save('sale', { loyaltyPointsC: 800n });

  // The redeemed points are an expense without an account, so that row has a label in place of a
  // category name.
  expect(await table('expense', 'category category_label total paid balance')).toEqual([
    'Rent - 236.00 36.00 200.00',
    '- loyalty_redeemed 8.00 8.00 0.00',
  ]);
  expect(await table('expense_category', 'category_type amount')).toEqual(['indirect 8.00', 'direct 236.00']);
  // The two lines have different prices, so the unit price is an average with tax: 236 / 3 =
  // 78.67.
  expect(await table('expense_item', 'item_name unit_price qty amount')).toEqual(['Tea 78.67 3 236.00']);
  // The May bill earned 118 / 10 = 11.8 points. In June 8 are redeemed and the other 3.8 expire,
  // 20 days after 30 May. The June bill earns (118 - 8) / 10 = 11, as the part paid with points
  // earns none.
  expect(await table('loyalty', 'opening earned redeemed expired closing')).toEqual(['11.8 11 8 3.8 11']);
});

test('orders are listed with their state, and stock by godown, batch and serial number', async () => {
  const { db, finalizer, save, table } = await openShop();
  await addSetting(db, 'godown.enabled', true);
  await save('sale_order', { lines: [line('plain', '2')], received: { mode: 'cash', amountMinor: 36_00n } });
  const order = await save('sale_order');
  await save('sale', { conversion: { sources: [order], bulk: false } });
  const orders = { order_type: 'sale_order' };
  expect(await table('order_list', 'status advance balance', orders)).toEqual([
    'order_open 36.00 200.00',
    'order_completed 0.00 0.00',
  ]);
  expect(await table('order_items', 'item_name qty amount', { ...orders, state: 'closed' })).toEqual(['Soap 1 118.00']);

  const syrup = (qty: string) => line('syrup', qty, { batch: { batchNo: 'B1', expDate: '2026-01-31' } });
  const bought = documentInput('purchase', {
    lines: [line('oil', '10'), syrup('5'), line('phone', '2', { serialNos: ['S2', 'S1'] })],
  });
  const { invoiceId } = await finalizer.finalizeNew(bought);
  // Amending the purchase must not count its goods twice: the stock checked below is that of a
  // single purchase.
  await finalizer.amendInvoice(invoiceId, { ...bought, notes: 'seen' });
  // The repair is sold like the other items but keeps no stock, so it must not appear in the stock
  // report.
  await save('sale', {
    lines: [syrup('2'), line('phone', '1', { serialNos: ['S2'] }), line('plain', '1', { itemId: shop.repair })],
  });
  const lines = [{ itemId: shop.oil, qty: toDecimal('4') }];
  await finalizer.saveStockTransfer({
    ...owner,
    date,
    fromGodownId: shop.godownId,
    toGodownId: shop.otherGodownId,
    lines,
  });
  const store = { branch_id: shop.otherGodownId };

  expect(await table('item_serial', 'serial_no qty')).toEqual(['S1 1', 'S2 0']);
  expect(await table('item_serial', 'serial_no', { in_stock: '1' })).toEqual(['S1']);
  // Five were bought and two sold from the same batch, and the amended purchase adds nothing more.
  expect(await table('item_batch', 'batch_no exp_date exp_format qty')).toEqual(['B1 2026-01-31 mm_yy 3']);
  expect(await table('stock_transfer', 'from_godown to_godown items qty', store)).toEqual(['Main Store Oil 4']);
  expect(await table('stock_summary', 'item_name stock_qty stock_value', { ...store, in_stock: '1' })).toEqual([
    'Oil 4 1000.00',
  ]);
  // The 4 sent to the other godown have a column of their own and are not part of the quantity
  // out. Soap was sold without having been bought, and its stock is shown as -1, not raised to 0.
  expect(
    await table('stock_detail', 'item_name qty_in qty_out transfer_qty closing_qty', { branch_id: shop.godownId }),
  ).toEqual(['Oil 10 0 -4 6', 'Phone 2 1 0 1', 'Soap 0 1 0 -1', 'Syrup 5 2 0 3']);
  // The quantity is 10 oil + 3 syrup + 1 phone - 1 soap = 13. The transfer moves stock between
  // godowns and changes nothing in the sum.
  expect(await table('stock_by_category', 'items stock_qty stock_value')).toEqual(['5 13 11680.00']);
});

test('the monthly totals list every month, up to the last possible month of a bill', async () => {
  const { save, table } = await openShop();
  // A step past December 9999 gives a year of five digits, and as text 10000-01-01 sorts before
  // 9999-12-31. The list must end without depending on such a month, and November must be listed
  // although it has no bill.
  for (const docDate of ['9999-10-31', '9999-12-31']) await save('sale', { docDate });
  const months = await table('month_totals', 'month sale', { from: '9999-10-01', to: '9999-12-31' });
  expect(months).toEqual(['9999-10-01 118.00', '9999-11-01 0.00', '9999-12-01 118.00']);
});

test('in the trial balance, income and expenses start at 0 each financial year, and one row has the sum of earlier years', async () => {
  const { save, table, run } = await openShop();
  // One sale lies in the financial year that ends in March 2025, and two in the next. Each brings
  // an income of 100 before tax.
  for (const docDate of ['2024-06-15', '2025-06-15', '2025-08-15']) await save('sale', { docDate });
  await save('expense', {
    docDate: '2024-06-15',
    lines: [line('plain', '1', { unitPrice: '30', gstRate: toDecimal('0') })],
  });
  // Keeps only the accounts that start anew each year and the row for earlier years. The tax and
  // party accounts are in the report too, but are dropped here.
  const earnedAndSpent = async (from: string, to: string) =>
    (await table('trial_balance', 'account_name account_type opening debit credit', { from, to })).filter((row) =>
      /income|expense|equity/.test(row),
    );
  expect(await earnedAndSpent('2024-04-01', '2025-03-31')).toEqual([
    'Rent expense 0.00 30.00 0.00',
    'SALES income 0.00 0.00 100.00',
  ]);
  // The opening -100 is the sale of June, which is in the same financial year as July. The earlier
  // year's 100 of income less 30 of rent is the -70 in the equity row. Credits are negative in the
  // opening column.
  expect(await earnedAndSpent('2025-07-01', '2025-08-31')).toEqual([
    'SALES income -100.00 0.00 100.00',
    '- equity -70.00 0.00 0.00',
  ]);
  // This compares the whole report, including the accounts that the filter above drops.
  const { figures } = await run('trial_balance', { from: '2025-07-01', to: '2025-08-31' });
  expect(figures.debit).toBe(figures.credit);
});
