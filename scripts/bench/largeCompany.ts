/*
 * Builds a big set of books inside a test company, with SQL doing the bulk of the work.
 * `openLargeCompany` first saves one real record of each sort it needs through the finalizer,
 * reads the stored rows back as templates, and has `multiply` insert thousands of copies with some
 * fields replaced. The small helpers return SQL text, not values, and work out a record's date,
 * party and amount from its number alone. That is how bills, payments, allocations and journal
 * lines agree without any lookup. The templates must exist before the copying starts.
 */
import type { TableName } from '@/data/schema/schema';
import type { CompanyDatabase, Row } from '@/data/store/database';
import { documentInput, finalizerOf, paymentInput } from '@/data/testing/books';
import { openTestCompany, shop } from '@/data/testing/company';

/**
 * The counts hang together. At twenty bills a day, 20,000 bills fill 1,000 days, and `busy.today`
 * follows from that. Bill links point at bill `n * 40 + 1` for half of the purchases, so the last
 * one needs bill 19,961 to exist.
 */
const bills = 20_000;
const purchases = 1_000;
const parties = 5_000;
const items = 10_000;
const linesPerBill = 4;
const paymentsPerBill = 3;
const transfers = 10_000;

/** SQL for the id of the n-th row of a kind. These ids are as long as real ones. */
const id = (kind: string, n: string | number) => `printf('${kind.padEnd(8, '0')}-0000-7000-8000-%012x', ${n})`;
/**
 * A separate prefix for each kind keeps ids from colliding, even in one table: bills (`cc`) and
 * purchases (`cd`) are both stored in `invoices`. The number becomes twelve hex digits, so party
 * 10 ends in `00000000000a`.
 */
const party = (n: string | number) => id('aa', n);
const item = (n: string | number) => id('bb', n);
const bill = (n: string | number) => id('cc', n);
const purchase = (n: string | number) => id('cd', n);
const payment = (n: string | number) => id('dd', n);

/**
 * The records that the benchmarks ask about: a customer with every fortieth bill, an item, and the bank account of
 * every second payment.
 */
export const busy = {
  companyId: shop.companyId,
  bankId: shop.bankId,
  partyId: 'aa000000-0000-7000-8000-000000000000',
  itemId: 'bb000000-0000-7000-8000-000000000000',
  /** The day after the last bill. */
  today: '2025-12-26',
} as const;

// SQL for the columns of the n-th bill. There are twenty bills a day from April 2023 on.
const billParty = (b: string) => party(`CASE WHEN ${b} % 40 = 1 THEN 0 ELSE (${b} * 7919) % ${parties} END`);
/**
 * SQLite divides integers without a remainder, so bills 0 to 19 share 2023-04-01 and bill 20 opens
 * the next day. Bill 19,999 gets 999 days, which is 2025-12-25.
 */
const day = (b: string) => `date('2023-04-01', (${b} / 20) || ' days')`;
/**
 * Spreads the twenty bills of a day over half-hour steps: the first is at 09:00, the second at
 * 09:30 and the last at 18:30.
 */
const createdAt = (b: string) =>
  `${day(b)} || 'T' || printf('%02d:%02d', 9 + (${b} % 20) / 2, ${b} % 2 * 30) || ':00.000Z'`;
/**
 * Each total is a multiple of 1,200, since 12,000 is one too. It therefore divides exactly by 100
 * for the tax split and by 3, 4 and 6 for the payments, and integer division loses nothing. Bill 1
 * gives 12,000 + 2,307 * 1,200 = 2,780,400.
 */
const total = (b: string) => `(12000 + ${b} * 7307 % 5000 * 1200)`;
/**
 * The number of the bill that the k-th payment settles. There are three payments for each bill. But every tenth bill
 * was paid in cash at once and needs none, so the three payments for bill 10, for example, settle bill 11.
 */
const paidBill = (k: string) => `(${k} / 3 + (${k} / 3 % 10 = 0))`;
/**
 * The share that one payment covers. Bills ending in 1 receive six payments, their own three and
 * those of the cash bill before, so a sixth each settles them. Other bills divisible by 3 get
 * three quarters and stay partly open: bill 3 totals 2,317,200, is paid 3 * 579,300, and 579,300
 * remains. The rest are paid in full by three thirds. The case for 1 must come first, because bill
 * 21 meets both conditions.
 */
const paidAmount = (k: string) =>
  `(${total(paidBill(k))} / CASE WHEN ${paidBill(k)} % 10 = 1 THEN 6 WHEN ${paidBill(k)} % 3 = 0 THEN 4 ELSE 3 END)`;

const entry = (kind: string, n: string) => id(`e${kind}`, n);

/**
 * Adds copies of the row `like`. `columns` contains SQL for the values that differ, where `n` is the number of the
 * copy.
 */
async function multiply(
  db: CompanyDatabase,
  table: TableName,
  count: number,
  like: Row | undefined,
  { id, ...columns }: Record<string, string>,
) {
  // Each column becomes a path and a value for `json_set`, which overwrites the key or adds it if
  // the template has none. The other keys of the template stay as they are.
  const changes = Object.entries(columns).map(([name, value]) => `, '$.${name}', ${value}`);
  // The recursion starts from 0 and stops at `count - 1`. The first row exists whatever the count,
  // so `count` must be at least 1. If the template was not found, the parameter is the text
  // "undefined", which is not JSON, and the insert fails.
  await db.execute(
    `WITH RECURSIVE row(n) AS (SELECT 0 UNION ALL SELECT n + 1 FROM row WHERE n < ${count - 1})
      INSERT INTO ps_data__${table} (id, data) SELECT ${id}, json_set(?${changes.join('')}) FROM row`,
    [String(like?.data)],
  );
}

/**
 * The books of a busy shop after nearly three years, with 20,000 sales (80,000 lines), 60,000 payments with their
 * allocations, 300,000 journal lines, 5,000 parties and 10,000 items. Takes some 10 seconds.
 */
export async function openLargeCompany(): Promise<CompanyDatabase> {
  const db = await openTestCompany();
  const finalizer = finalizerOf(db);
  // The sale comes before the payment because the payment's link needs its invoice id. These few
  // saves also leave the lines, taxes, stock movements, allocation and journal rows that serve as
  // templates below.
  const sale = await finalizer.finalizeNew(documentInput('sale', { dueDate: '2025-07-15' }));
  await finalizer.finalizeNew(documentInput('purchase', { supplierBillNo: 'M-1' }));
  const links = [{ invoiceId: sale.invoiceId, amountMinor: 5_000n }];
  await finalizer.finalizePayment(paymentInput(5_000n, { mode: 'upi', bankAccountId: shop.bankId, links }));
  const owner = { orgId: shop.orgId, companyId: shop.companyId };
  await finalizer.saveTransfer({
    ...owner,
    kind: 'cash_to_bank',
    toBankAccountId: shop.bankId,
    amountMinor: 100n,
    date: '2025-06-01',
  });
  // Returns one matching row in no set order. The rows are therefore read before their table is
  // filled.
  const storedRow = async (table: TableName, where = '1') =>
    (await db.getAll(`SELECT data FROM ps_data__${table} WHERE ${where} LIMIT 1`))[0];
  const saleRow = await storedRow('invoices', "data ->> 'doc_type' = 'sale'");
  const purchaseRow = await storedRow('invoices', "data ->> 'doc_type' = 'purchase'");
  const lineRow = await storedRow('invoice_lines');
  const taxRow = await storedRow('invoice_taxes');
  const movementRow = await storedRow('stock_movements');
  const paymentRow = await storedRow('payments');
  const allocationRow = await storedRow('payment_allocations');
  const transferRow = await storedRow('cash_transfers');
  const entryRow = await storedRow('journal_entries');
  const journalRow = await storedRow('journal_lines');

  // Ten names and seven endings repeat at different intervals, and the number at the end makes
  // each name unique. Party 9 is "Mohan 9", with the empty ending. The largest phone part, 4,999 *
  // 7,919, still has eight digits, so phone numbers have ten.
  await multiply(db, 'parties', parties, await storedRow('parties', `id = '${shop.customer}'`), {
    id: party('n'),
    name: `json_extract('["Asha","Bina","Chetan","Deepa","Farhan","Gita","Hari","Kiran","Lata","Mohan"]', '$[' || (n % 10) || ']')
      || json_extract('[" Traders"," Stores",""," & Sons"," Agency"," Kirana"," Mart"]', '$[' || (n % 7) || ']') || ' ' || n`,
    phone: `'98' || printf('%08d', n * 7919)`,
  });
  await multiply(db, 'items', items, await storedRow('items', `id = '${shop.soap}'`), {
    id: item('n'),
    name: `json_extract('["Soap","Oil","Rice","Tea","Salt","Cup","Pen","Wire","Bulb","Brush"]', '$[' || (n % 10) || ']') || ' ' || n`,
    sku: `'ITM' || printf('%05d', n)`,
  });
  // Small remainders scatter the special cases: bill 7 is cancelled, bill 10 is a cash bill, bill
  // 3 has a loyalty value and bill 2 has an amount received. A comparison in SQLite is 1 or 0, so
  // multiplying by it switches an amount on or off.
  await multiply(db, 'invoices', bills, saleRow, {
    id: bill('n'),
    number: "'S-' || (n + 1)",
    party_id: billParty('n'),
    doc_date: day('n'),
    due_date: `date(${day('n')}, '30 days')`,
    created_at: createdAt('n'),
    status: "CASE WHEN n % 50 = 7 THEN 'cancelled' ELSE 'finalized' END",
    payment_mode: "CASE WHEN n % 10 = 0 THEN 'cash' ELSE 'credit' END",
    grand_total_minor: total('n'),
    loyalty_value_minor: '(n % 100 = 3) * 1000',
    received_minor: '(n % 25 = 2) * 2000',
  });
  await multiply(db, 'invoices', purchases, purchaseRow, {
    id: purchase('n'),
    number: "'P-' || (n + 1)",
    party_id: billParty('n * 20 + 1'),
    doc_date: day('n * 20'),
    created_at: createdAt('n * 20'),
    grand_total_minor: total('n'),
  });
  await multiply(db, 'bill_links', purchases / 2, allocationRow, {
    id: id('ce', 'n'),
    party_id: billParty('n * 40 + 1'),
    receivable_invoice_id: bill('n * 40 + 1'),
    payable_invoice_id: purchase('n * 2'),
    amount_minor: '1000',
  });
  // There is no loyalty entry to copy, so an allocation serves as the template and `json_set` adds
  // the missing keys. Every second bill earns between 100 and 999.
  await multiply(db, 'loyalty_ledger', bills / 2, allocationRow, {
    id: id('cf', 'n'),
    party_id: billParty('n * 2'),
    kind: "'earn'",
    invoice_id: bill('n * 2'),
    points_c: '100 + n % 900',
    entry_date: day('n * 2'),
  });
  await multiply(db, 'invoice_lines', bills * linesPerBill, lineRow, {
    id: id('c1', 'n'),
    invoice_id: bill(`n / ${linesPerBill}`),
    line_no: `n % ${linesPerBill} + 1`,
    item_id: item(`n * 7 % ${items}`),
  });
  await multiply(db, 'invoice_taxes', bills, taxRow, { id: id('c2', 'n'), invoice_id: bill('n') });
  // Uses the same bill and item formulas as the invoice lines, so movement n matches line n.
  // Quantities are text from -1 to -9, and every fifth one has a fraction, such as -1.25 for the
  // first.
  await multiply(db, 'stock_movements', bills * linesPerBill, movementRow, {
    id: id('b1', 'n'),
    source_id: bill(`n / ${linesPerBill}`),
    item_id: item(`n * 7 % ${items}`),
    moved_at: createdAt(`n / ${linesPerBill}`),
    qty_delta: "'-' || (n % 9 + 1) || CASE WHEN n % 5 = 0 THEN '.25' ELSE '' END",
  });
  // An opening stock of 500 outlasts the eight sales of an item, which take at most 9.25 each. The
  // `b2` prefix keeps these ids apart from the sales in the same table.
  await multiply(db, 'stock_movements', items, movementRow, {
    id: id('b2', 'n'),
    source_type: "'opening'",
    source_id: item('n'),
    item_id: item('n'),
    qty_delta: "'500'",
  });
  const payments = bills * paymentsPerBill;
  // The three payments that start from one bill are dated 0, 10 and 20 days after it. Even numbers
  // go to the bank by UPI and odd ones are cash, which the journal entries below rely on. Every
  // twentieth payment is 500 more than its allocation.
  await multiply(db, 'payments', payments, paymentRow, {
    id: payment('n'),
    number: "'R-' || (n + 1)",
    party_id: billParty(paidBill('n')),
    pay_date: `date(${day('n / 3')}, (n % 3 * 10) || ' days')`,
    created_at: createdAt('n / 3'),
    mode: "CASE WHEN n % 2 THEN 'cash' ELSE 'upi' END",
    bank_account_id: `CASE WHEN n % 2 THEN NULL ELSE '${shop.bankId}' END`,
    amount_minor: `${paidAmount('n')} + (n % 20 = 0) * 500`,
  });
  await multiply(db, 'payment_allocations', payments, allocationRow, {
    id: id('d1', 'n'),
    payment_id: payment('n'),
    invoice_id: bill(paidBill('n')),
    amount_minor: paidAmount('n'),
  });
  await multiply(db, 'cash_transfers', transfers, transferRow, {
    id: id('d2', 'n'),
    transfer_date: day('n * 2'),
    amount_minor: '100000 + n',
  });

  /**
   * Writes one journal entry for each source, with one line for each account in `lines`. An amount above 0 is a debit,
   * one below 0 a credit.
   */
  async function post(
    kind: string,
    count: number,
    source: { type: string; id: string; date: string; party?: string },
    lines: Record<string, string>,
  ) {
    await multiply(db, 'journal_entries', count, entryRow, {
      id: entry(kind, 'n'),
      source_type: `'${source.type}'`,
      source_id: source.id,
      entry_date: source.date,
    });
    // The position of the account goes into both the line number and the id, as in `f00` and
    // `f01`, so lines of one entry do not collide. Amounts must come in parentheses: the minus
    // sign in `MAX(-…)` has to apply to the whole expression, and two bare minus signs would start
    // an SQL comment.
    for (const [index, [account, amount]] of Object.entries(lines).entries()) {
      await multiply(db, 'journal_lines', count, journalRow, {
        id: id(`f${kind}${index}`, 'n'),
        entry_id: entry(kind, 'n'),
        line_no: `${index + 1}`,
        account_code: `'${account}'`,
        party_id: account === 'AR' && source.party ? source.party : 'NULL',
        bank_account_id: account === 'BANK' ? `'${shop.bankId}'` : 'NULL',
        debit_minor: `MAX(${amount}, 0)`,
        credit_minor: `MAX(-${amount}, 0)`,
      });
    }
  }
  const ofBill = (b: string) => ({ type: 'invoice', id: bill(b), date: day(b), party: billParty(b) });
  // The amounts add up to zero, so the entry balances. For bill 1, AR gets 2,780,400, SALES
  // -2,279,928 and each tax account -250,236. A sign of -1 turns every line round for a reversal.
  const journalLinesOf = (b: string, sign: 1 | -1) => ({
    AR: `(${total(b)} * ${sign})`,
    SALES: `(${total(b)} / 100 * 82 * ${-sign})`,
    GST_OUT_CGST: `(${total(b)} / 100 * 9 * ${-sign})`,
    GST_OUT_SGST: `(${total(b)} / 100 * 9 * ${-sign})`,
    ROUND_OFF: '0',
  });
  await post('0', bills, ofBill('n'), journalLinesOf('n', 1));
  // Every fourth bill was amended once: its entry was reversed, and posted again.
  await post('1', bills / 4, { ...ofBill('n * 4'), type: 'reversal' }, journalLinesOf('n * 4', -1));
  await post('2', bills / 4, ofBill('n * 4'), journalLinesOf('n * 4', 1));
  for (const [kind, account] of [
    ['3', 'BANK'],
    ['4', 'CASH'],
  ] as const) {
    // Picks the even payments for BANK and the odd ones for CASH, in step with the mode set on the
    // payments. Each account gets half of them, 30,000.
    const k = `(n * 2 + ${account === 'CASH' ? 1 : 0})`;
    const source = { type: 'payment', id: payment(k), date: day(`${k} / 3`), party: billParty(paidBill(k)) };
    await post(kind, payments / 2, source, { AR: `(-${paidAmount(k)})`, [account]: paidAmount(k) });
  }
  await post(
    '5',
    parties,
    { type: 'party_opening', id: party('n'), date: "'2023-04-01'", party: party('n') },
    { AR: '(n * 100)', OPENING_EQ: '(n * -100)' },
  );
  // The id, date and amount repeat the formulas of the copied transfers, so a change there has to
  // be made here too.
  await post(
    '6',
    transfers,
    { type: 'transfer', id: id('d2', 'n'), date: day('n * 2') },
    { BANK: '(100000 + n)', CASH: '(-100000 - n)' },
  );
  return db;
}
