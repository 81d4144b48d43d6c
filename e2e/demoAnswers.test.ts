/*
 * Puts questions in English, Hindi and Hindi in Latin letters to the assistant's code and compares
 * the figures with SQL over the same tables, without a browser. One database, filled before the
 * tests with trade up to a fixed day, serves all of them, and they only read it. A question goes
 * through readQuestion and then takes one of two paths: a report is planned, run and turned into a
 * card, or a record card is loaded. The expected values come from small SQL builders that use none
 * of that code, so a mistake there shows up as a difference.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { toReportResult } from '@/core/api/reports';
import type { AnswerMetric } from '@/core/assistant/answerViews';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { Hlc } from '@/data/store/clock';
import type { SqlQuery } from '@/data/store/sql';
import { addRow, shop } from '@/data/testing/company';
import { reportsById } from '@/domain/reports/reportCatalogue';
import { loadRecordCard } from '@/features/assistant/record/cards/loadRecordCard';
import { type RecordOpenArgs, recordNameKind } from '@/features/assistant/record/recordOpenSchema';
import { planRecord } from '@/features/assistant/record/recordPlan';
import { questionParams } from '@/features/assistant/report/plannedQuestion';
import { reportCardView } from '@/features/assistant/report/reportCardView';
import { planReportAnswer } from '@/features/assistant/report/reportPlan';
import type { ReportRunArgs } from '@/features/assistant/report/reportRunSchema';
import { fillShelves } from '@/scripts/demo/shelves';
import { firstDay, Year } from '@/scripts/demo/year';
import { readQuestion } from '@/service/assistant/reading/readQuestion';
import { openReportShop, type ReportShop } from '@/service/reports/testing/reportShop';

/**
 * The literal dates further down (1 April, 1 December and 22 December 2026) belong to this day and
 * have to move with it.
 */
const today = '2026-12-23';
const { t } = createFormatter('en', english);

let books: ReportShop;
let names: Record<string, { id: string; name: string }[]>;

/** Fills the demo's grocery shop with a year of bills. The expected answers are queried from its tables. */
beforeAll(async () => {
  // Only Date is faked, so real timers keep running and asynchronous work that waits for them
  // doesn't hang. 16:00 UTC is 21:30 in India, so the date is 23 December in both zones.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${today}T16:00:00Z`) });
  books = await openReportShop();
  const { db, finalizer } = books;
  await addRow(db, 'item_code_series', { id: 'series', next_number: 1 });
  const { orgId, companyId, deviceId } = shop;
  const company = { orgId, companyId, deviceId, stateCode: '27', db, hlc: new Hlc(deviceId), finalizer };
  // The shelves must be filled first, because Year is built from what fillShelves returns. Trading
  // then runs up to today.
  await new Year(company, await fillShelves(company, 60, 20, firstDay(today))).trade(700, today, () => {});
  // The table name is put into the SQL as it is, so pass only fixed names. The template strings
  // turn the untyped column values into strings.
  const namesIn = async (table: string) =>
    (await db.getAll(`SELECT id, name FROM ${table}`)).map(({ id, name }) => ({ id: `${id}`, name: `${name}` }));
  // The keys matter: the report planner receives the whole object, while the record path picks one
  // list from it through recordNameKind.
  names = { party: await namesIn('parties'), item: await namesIn('items'), bank: await namesIn('bank_accounts') };
}, 240_000);
afterAll(() => {
  vi.useRealTimers();
});

/**
 * The part of a card that the tests compare, shared by report cards and record cards. When main is
 * null, the tests' optional chaining turns it into a failed comparison instead of a crash.
 */
interface Answer {
  readonly title: string;
  readonly main: AnswerMetric | null;
  readonly others: readonly AnswerMetric[];
}

/** The card that the app shows as the answer to a question. */
async function answer(question: string): Promise<Answer> {
  // Only the first intent is used. A reading without intents leaves it undefined, which passes by
  // the report branch and ends in the "is not answered" error.
  const reading = readQuestion(question);
  const [intent] = 'intents' in reading ? reading.intents : [];
  if (intent?.capability === 'report.run') {
    // Aliases and habits are empty, so the plan rests on the question, the names and the date
    // alone. A financial year from month 4 agrees with the year range below, which starts on 1
    // April.
    const inputs = { today, fyStartMonth: 4, lists: names, aliases: {}, askHabits: [], pickHabits: [] };
    const plan = planReportAnswer(intent.args as ReportRunArgs, inputs);
    const def = plan && reportsById.get(plan.question.report);
    // A plan that still has choices to make counts as a failure, so a question in these tests must
    // be answerable without a follow-up.
    if (!def || plan.choices.length > 0) throw new Error(`"${question}" needs more.`);
    const params = questionParams(def, plan.question, { view: def.views?.[0] });
    const result = toReportResult(await books.run(def.id, params));
    const run = { status: 'done', result, asOf: null } as const;
    return reportCardView({ def, question: plan.question, params, run, costView: true }, [], t);
  }
  const args = intent?.args as RecordOpenArgs | undefined;
  if (!args) throw new Error(`"${question}" is not answered.`);
  const get = ({ sql, params }: SqlQuery) => books.db.getAll(sql, params);
  const context = { get, companyId: shop.companyId, today, costView: true, stock: true, godowns: false, t };
  // A kind that has no list of names gets an empty list here, not undefined.
  const result = await loadRecordCard(
    context,
    planRecord(args, { list: names[recordNameKind[args.kind] ?? ''] ?? [] }).target,
  );
  if (result.status !== 'card') throw new Error(`"${question}" finds no record.`);
  return result.card;
}

/**
 * Gives a condition that begins with AND, to be added to an existing WHERE. It filters on d, so
 * the query around it must offer its date under that alias, as bills and paid do. Both end dates
 * are included.
 */
const between = (from: string, to = today) => `AND d BETWEEN '${from}' AND '${to}'`;
const [month, year] = [between('2026-12-01'), between('2026-04-01')];
const [onDay, dayBefore] = [between(today), between('2026-12-22', '2026-12-22')];

/**
 * Starts at FROM, so the caller puts COUNT(*) or a SUM in front. The open amount is the total less
 * the money received on the bill and the payments allocated to it: 1,000.00 with 200.00 received
 * and 300.00 allocated leaves 50000 paise. Without COALESCE, a bill with no allocations would get
 * NULL as its open amount, and the condition open > 0 would drop it.
 */
const bills = (docTypes: string, more: string) => `FROM (SELECT *, doc_date AS d, grand_total_minor - received_minor
  - COALESCE((SELECT SUM(a.amount_minor) FROM payment_allocations a WHERE a.invoice_id = invoices.id), 0) AS open
  FROM invoices) WHERE doc_type IN (${docTypes}) ${more}`;
const live = "AND status <> 'cancelled'";
const unpaid = `${live} AND payment_mode = 'credit' AND open > 0`;
/**
 * Returns count as negative: sales of 1,000 and a credit note of 100 give 900. The ELSE branch
 * would turn any other type negative as well, so it relies on the IN list letting in just these
 * two.
 */
const net = (side: string, more: string) => {
  const [bill, returnNote] = side === 'sale' ? ['sale', 'credit_note'] : ['purchase', 'debit_note'];
  return `SELECT SUM(CASE doc_type WHEN '${bill}' THEN 1 ELSE -1 END * grand_total_minor)
    ${bills(`'${bill}', '${returnNote}'`, `${live} ${more}`)}`;
};
/**
 * Reads the payments table alone. Money entered on a bill is in invoices.received_minor, which is
 * why the expected labels say that it is not counted.
 */
const paid = (kind: string, more: string) =>
  `SELECT SUM(amount_minor) FROM (SELECT *, pay_date AS d FROM payments) WHERE kind = '${kind}' ${more}`;
const ledger = (account: string, sum = 'l.debit_minor - l.credit_minor') =>
  `SELECT SUM(${sum}) FROM journal_lines l WHERE account_code = '${account}'`;
/**
 * One row for each party, with both accounts netted: 800 owed by a party and 500 owed to it give a
 * single 300. Positive means to receive and negative means to pay, so the "To pay" queries negate
 * the sum.
 */
const balances = `(SELECT SUM(debit_minor - credit_minor) AS owes FROM journal_lines
  WHERE account_code IN ('AR', 'AP') AND party_id <> '' GROUP BY party_id)`;

/**
 * A question, the label of a figure in its answer, and the SQL query for the expected value: an amount in paise, or a
 * number.
 */
const questions: readonly (readonly [string, string, string])[] = [
  ['how many unpaid bills', 'Unpaid bills', `SELECT COUNT(*) ${bills("'sale'", unpaid)}`],
  ['kitne bill baki hai', 'Unpaid bills', `SELECT COUNT(*) ${bills("'sale'", unpaid)}`],
  ['कितने बिल बाकी हैं', 'Unpaid bills', `SELECT COUNT(*) ${bills("'sale'", unpaid)}`],
  ['pending bills', 'Total due', `SELECT SUM(open) ${bills("'sale'", unpaid)}`],
  ['unpaid bills this month', 'Balance', `SELECT SUM(open) ${bills("'sale'", `${unpaid} ${month}`)}`],
  ['how many unpaid bills this month', 'Bills', `SELECT COUNT(*) ${bills("'sale'", `${unpaid} ${month}`)}`],
  [
    'how many cancelled bills this year',
    'Bills',
    `SELECT COUNT(*) ${bills("'sale'", `AND status = 'cancelled' ${year}`)}`,
  ],
  ['इस साल कितने बिल रद्द हुए', 'Bills', `SELECT COUNT(*) ${bills("'sale'", `AND status = 'cancelled' ${year}`)}`],
  ['aaj kitne bill bane', 'Bills', `SELECT COUNT(*) ${bills("'sale'", `${live} ${onDay}`)}`],
  ['how many bills this year', 'Bills', `SELECT COUNT(*) ${bills("'sale'", `${live} ${year}`)}`],
  ['इस महीने कितने बिल बने', 'Bills', `SELECT COUNT(*) ${bills("'sale'", `${live} ${month}`)}`],
  ['how many unpaid purchase bills', 'Unpaid bills', `SELECT COUNT(*) ${bills("'purchase'", unpaid)}`],
  ['unpaid purchases this month', 'Balance', `SELECT SUM(open) ${bills("'purchase'", `${unpaid} ${month}`)}`],
  ['aaj ki bikri', 'Total minus returned goods', net('sale', onDay)],
  ['kal kitni bikri hui', 'Total minus returned goods', net('sale', dayBefore)],
  ['is mahine ki bikri', 'Total minus returned goods', net('sale', month)],
  ['इस साल की बिक्री', 'Total minus returned goods', net('sale', year)],
  ['month wise sales', 'Total sales', net('sale', year)],
  ['purchases this month', 'Total minus returned goods', net('purchase', month)],
  ['is saal ki kharid', 'Total minus returned goods', net('purchase', year)],
  ['aaj ka collection', 'Payments in (not counting payments entered on bills)', paid('in', onDay)],
  ['kal kitna paisa aaya', 'Payments in (not counting payments entered on bills)', paid('in', dayBefore)],
  ['इस महीने का कलेक्शन', 'Payments in (not counting payments entered on bills)', paid('in', month)],
  ['is mahine kitna paisa gaya', 'Payments out (not counting payments entered on bills)', paid('out', month)],
  ['is saal kitne return aaye', 'Entries', `SELECT COUNT(*) ${bills("'credit_note'", `${live} ${year}`)}`],
  ['kitne paise supplier ko dene hain', 'To pay', `SELECT -SUM(owes) FROM ${balances} WHERE owes < 0`],
  ['how many payments this month', 'Entries', `SELECT COUNT(*) FROM payments WHERE pay_date >= '2026-12-01'`],
  ['is mahine ka kharcha', 'Total', `SELECT SUM(grand_total_minor) ${bills("'expense'", `${live} ${month}`)}`],
  ['expenses this year', 'Total', `SELECT SUM(grand_total_minor) ${bills("'expense'", `${live} ${year}`)}`],
  ['kitna udhar baki hai', 'To receive', `SELECT SUM(owes) FROM ${balances} WHERE owes > 0`],
  ['market me kitna paisa hai', 'To receive', `SELECT SUM(owes) FROM ${balances} WHERE owes > 0`],
  ['supplier ko kitna dena hai', 'To pay', `SELECT -SUM(owes) FROM ${balances} WHERE owes < 0`],
  ['हमें कितना देना है', 'To pay', `SELECT -SUM(owes) FROM ${balances} WHERE owes < 0`],
  ['kitne customer ka paisa baki hai', 'Parties', `SELECT COUNT(*) FROM ${balances} WHERE owes > 0`],
  ['how many suppliers do we owe', 'Parties', `SELECT COUNT(*) FROM ${balances} WHERE owes < 0`],
  ['galle me kitna paisa hai', 'Cash In Hand', ledger('CASH')],
  ['bank me kitna paisa hai', 'All banks', ledger('BANK')],
  ['how many items', 'Items', "SELECT COUNT(*) FROM items WHERE kind = 'goods' AND is_active = 1"],
  ['how many parties', 'Parties', 'SELECT COUNT(*) FROM parties'],
];

test.each(questions)('"%s" is answered with the figure %s from the tables', async (question, label, sql) => {
  const { main } = await answer(question);
  // Each query selects a single column whose name varies with its expression, so the value is
  // taken by position.
  const [row = {}] = await books.db.getAll(sql);
  const [counted] = Object.values(row);
  // Card amounts are in rupees and the tables hold paise. Rounding removes floating-point noise,
  // as 1.15 * 100 gives 114.99999999999999. A figure without an amount is a count, read from its
  // text. SUM over no rows gives NULL, which is compared as 0.
  expect([main?.label, main?.amount ? Math.round(Number(main.amount) * 100) : Number(main?.text)]).toEqual([
    label,
    Number(counted ?? 0),
  ]);
});

test('the answer to how much a customer paid includes money received with bills', async () => {
  // Picks customers who paid in both ways since 1 April. HAVING also drops those without separate
  // payments, whose sum is NULL. With both parts above zero, an answer that left one out could not
  // match.
  const found = await books.db.getAll(`SELECT p.name, SUM(i.received_minor) AS on_bills,
      (SELECT SUM(amount_minor) FROM payments WHERE party_id = p.id AND pay_date >= '2026-04-01') AS apart
    FROM invoices i JOIN parties p ON p.id = i.party_id WHERE i.doc_type = 'sale' AND i.doc_date >= '2026-04-01'
    GROUP BY p.id HAVING on_bills > 0 AND apart > 0 LIMIT 3`);
  // With no customers found, the loop below would pass without checking anything.
  expect(found).toHaveLength(3);
  for (const { name, on_bills: onBills, apart } of found) {
    const { title, main } = await answer(`${name} ne is saal kitna diya`);
    expect([title, Number(main?.amount) * 100]).toEqual([`Party statement · ${name}`, Number(onBills) + Number(apart)]);
  }
});

test('the least sold items are goods only, and sales by month give one figure for each month', async () => {
  // The question names no period, and the expected item is the one with the lowest sales since the
  // start of the current month. The cast makes the sum numeric whatever type the column is stored
  // as.
  const [least] = await books.db.getAll(`SELECT l.description AS name FROM invoice_lines l
    JOIN invoices i ON i.id = l.invoice_id WHERE i.doc_date >= '2026-12-01' AND i.doc_type = 'sale'
    GROUP BY l.item_id ORDER BY SUM(CAST(l.taxable AS REAL)) LIMIT 1`);
  expect((await answer('sabse kam kya bika')).main?.text).toContain(least?.name);

  const months = (await answer('month wise sales')).others.map(({ label, amount }) => [label, Number(amount) * 100]);
  // slice(6) cuts the word SELECT off the query from net, so its sum becomes the second column
  // after the month. The GROUP BY travels in behind the date condition. The range runs from April
  // to December 2026, so the year can be fixed: 2026-04-05 becomes 04/2026.
  const counted = await books.db.getAll(
    `SELECT substr(doc_date, 6, 2) || '/2026' AS month, ${net('sale', `${year} GROUP BY month`).slice(6)}`,
  );
  // Compares label and paise pairs in order, so a missing, extra or misplaced month fails too.
  expect(months).toEqual(counted.map((row) => Object.values(row)));
});
