/*
 * Compares questions in English, Hindi and mixed spellings with a short notation of what they
 * should be understood as. The tables hold one question and its meaning per row, and read brings
 * the service's answer into the same notation, so a test is a plain comparison of two strings. One
 * table is for reports, one for single records and screens, and one for questions that the
 * assistant must ask back about. The last test works the other way round: it starts from the app's
 * own lists and looks for entries that no question reaches.
 */
import * as v from 'valibot';
import { expect, test } from 'vitest';
import { reportCatalogue } from '@/domain/reports/reportCatalogue';
import { recordDocTypes } from '@/features/assistant/record/recordDocTypes';
import { recordAsks, recordOpenSchema, recordScreens } from '@/features/assistant/record/recordOpenSchema';
import { fitReportIntent } from '@/features/assistant/report/fitReportIntent';
import { reportRunSchema } from '@/features/assistant/report/reportRunSchema';
import { readQuestion } from '@/service/assistant/reading/readQuestion';

// Checks how the service understands questions, and that the app accepts the resulting intents. The service and the
// app's features may not import each other, so this test is in `e2e/`.

function inWords(args: object): string {
  // Writes one argument. A report sale with period month and status unpaid becomes "sale month
  // status=unpaid". The parts follow the order of the object's keys, so the expected texts depend
  // on the order in which the service sets its arguments.
  const part = ([name, value]: [string, unknown]) => {
    if (typeof value !== 'object') return ['report', 'period', 'kind'].includes(name) ? value : `${name}=${value}`;
    // Objects are flattened: toggles show their names, as in toggles=in_stock, and others show
    // their values, as in period=2026-04-01,2026-04-15 or top=balance,asc. A null also lands here
    // and leaves nothing after the equals sign.
    return `${name}=${(name === 'toggles' ? Object.keys : Object.values)(value ?? {}).join(',')}`;
  };
  return Object.entries(args).map(part).join(' ');
}

/**
 * Returns in a few words how the service understands a question. Also checks that the app accepts the resulting
 * intents.
 */
function read(question: string, earlier?: string): string {
  const reading = readQuestion(question, earlier);
  // A reading with a doubt has no intents to check, so it ends here with the kind of doubt.
  if ('doubt' in reading) return `asks back: ${reading.doubt}`;
  const checked = reading.intents.map(({ capability, args }) => {
    // The round trip through JSON gives the arguments the form they have after being sent. Keys
    // set to undefined disappear, which would otherwise show up as "ask=undefined".
    const sent = JSON.parse(JSON.stringify(args));
    // Parsing throws when the schema refuses the arguments, and that fails the test. A report
    // intent must moreover come through fitReportIntent unchanged and with nothing dropped, so the
    // service cannot ask for a filter that the report does not have.
    if (capability === 'record.open') v.parse(recordOpenSchema, sent);
    else expect(fitReportIntent(v.parse(reportRunSchema, sent))).toEqual({ intent: sent, dropped: [] });
    return inWords(sent);
  });
  // A question may lead to several intents. Sales of this month against last month read as "sale
  // month; sale last_month".
  return checked.join('; ');
}

/**
 * Turns a table into pairs of question and meaning. Each line is cut at an arrow with a space on
 * both sides, and the indentation is trimmed off. A blank line in the middle of a table would
 * become a row without a meaning.
 */
const rows = (table: string) =>
  table
    .trim()
    .split('\n')
    .map((line) => line.split(' -> ').map((cell) => cell.trim()) as [string, string]);

/**
 * A question that names no period mostly gets month, but month_totals gets fy. Small words decide
 * the detail: "besan kitna bika" asks for a quantity, "besan kitne ka bika" for an amount. The two
 * rows with escapes spell the same Hindi word for profit, once with a single code point and once
 * with a letter plus a dot below. They look alike on screen but are different strings, and both
 * must be understood. A named month becomes its first and last day, so February 2028, in a leap
 * year, ends on the 29th.
 */
const reports = rows(`
  what did we sell today? -> sale today
  इस महीने की बिक्री -> sale month
  kal ka kharcha -> expense yesterday
  pichhle mahine ki kharid kitni hui -> purchase last_month ask=total
  इस साल का मुना\u095eा -> profit_loss fy ask=net_profit
  इस साल का मुना\u092b\u093cा -> profit_loss fy ask=net_profit
  gross profit last year -> profit_loss last_fy ask=gross_profit
  sales this month vs last month -> sale month; sale last_month
  today's, yesterday's and this week's bills -> sale today; sale yesterday; sale week
  unpaid sales for Asha Stores this quarter -> sale quarter party=Asha Stores status=unpaid ask=balance
  this month sale for Ilavan -> sale month party=Ilavan
  purchases from Asha Sales -> purchase month party=Asha Sales ask=total
  sales to Nithara & Sons in Main godown by Oviyan -> sale month party=Nithara & Sons godown=Main user=Oviyan
  Oviyan billed today -> sale today user=Oviyan
  how many bills today -> sale today ask=bills
  how many Pens did we sell today -> party_items today item=Pens ask=sale_qty
  besan kitna bika -> party_items month item=besan ask=sale_qty
  besan kitne ka bika -> party_items month item=besan ask=sale_amount
  aaj kitna paisa bank me gaya -> bank_statement today ask=deposit
  kitne sale order hai -> order_list month status=sale_order ask=count
  kal kitne ki sale hui -> sale yesterday
  Asha Stores ka khata -> party_statement month party=Asha Stores
  Cash Traders ka khata -> party_statement month party=Cash Traders
  bank statement of Current -> bank_statement month bank=Current
  bank deposits and withdrawals -> bank_statement month
  expenses from 01/04/2026 to 15/04/2026 -> expense period=2026-04-01,2026-04-15
  ०१/०४/२०२६ से १५/०४/२०२६ तक का खर्च -> expense period=2026-04-01,2026-04-15
  sales 01/04/2026 - 15/04/2026 -> sale period=2026-04-01,2026-04-15
  sales in February 2028 -> sale period=2028-02-01,2028-02-29
  collections today -> payments today status=in ask=money_in
  kitne payment aaye aaj -> payments today status=in ask=count
  how many payments did we make -> payments month status=out ask=count
  cash me kitna gaya aaj -> cash_flow today ask=cash_out
  aaj kitna paisa aaya -> payments today status=in ask=money_in
  Asha se aaj kitna aaya -> party_statement today party=Asha ask=money_in
  how much did Asha pay -> party_statement month party=Asha ask=money_in
  Asha ko kitna diya -> party_statement month party=Asha ask=money_out
  payments to Vikas -> party_statement month party=Vikas ask=money_out
  how much profit did we make -> profit_loss month ask=net_profit
  Asha ne kitna kharida -> sale month party=Asha
  how much do we owe -> all_parties month ask=payable
  cash in and out -> cash_flow month
  all entries of yesterday -> day_book yesterday
  aaj ka hisab -> day_book today
  Asha ka aaj ka hisab -> party_statement today party=Asha
  who has not paid -> all_parties month status=receivable top=balance
  kisse paise lene hain -> all_parties month status=receivable top=balance
  kisko paise dene hain -> all_parties month status=payable top=balance,asc
  किसे देना है -> all_parties month status=payable top=balance,asc
  kitna udhar baki hai -> all_parties month ask=receivable
  supplier payment pending -> all_parties month ask=payable
  kitne paise supplier ko dene hain -> all_parties month ask=payable
  kitne return aaye -> all_transactions month status=credit_note ask=count
  इस साल कितनी वापसी हुई -> all_transactions fy status=credit_note ask=count
  pending bills -> sale_aging month ask=total
  लेट बिल -> sale_aging month ask=overdue
  unpaid bills this month -> sale month status=unpaid ask=balance
  how many unpaid bills -> sale_aging month ask=bills
  kitne bill late hai -> sale_aging month ask=overdue_bills
  how many cancelled bills this year -> sale fy status=cancelled ask=bills
  late bill kitne ke hai -> sale_aging month ask=overdue
  लेट बिल कितने हैं -> sale_aging month ask=overdue_bills
  is saal kitne bill cancel hue -> sale fy status=cancelled ask=bills
  kitne customer ka paisa baki hai -> all_parties month status=receivable ask=count
  sabse kam kya bika -> item_by_party month top=sale_amount,asc
  month wise sales -> month_totals fy ask=sale
  items running low -> low_stock month
  kaun sa maal khatam ho raha hai -> low_stock month
  maal khatam ho gaya -> stock_summary month ask=out_of_stock
  sabse zyada bikne wala maal -> item_by_party month top=sale_amount
  stock value -> stock_summary month ask=value
  items in stock -> stock_summary month toggles=in_stock
  pending orders -> order_list month status=open
  GSTR-1 b2b igst last month -> gstr1 last_month status=b2b ask=igst
  open sale report -> sale month
  who owes us most -> all_parties month top=balance
  sabse zyada baki kiska hai -> all_parties month top=balance
  whom do we owe the most -> all_parties month status=payable top=balance,asc
  most loyalty points -> loyalty month top=closing
  best-selling party -> party_totals month top=sale
  kisne sabse zyada kharida -> party_totals month top=sale
  kisse sabse zyada kharida -> party_totals month top=purchase
  who bought the least this year -> party_totals fy top=sale,asc
  most profitable item -> item_profit month top=net_profit
  highest stock value -> stock_summary month top=stock_value`);

/**
 * These questions are about one record, balance or screen, and their meanings carry no period.
 * Similar wordings part ways here: "when was Asha's last bill" asks for a detail of the party,
 * while "show Asha's last bill" opens the document. Hindi digits are read as numbers, so ४२ gives
 * 42. The name constructor is there because every plain JavaScript object already has a property
 * called that, and a careless lookup by name would find it.
 */
const records = rows(`
  Asha Stores का कितना बाकी है -> dues name=Asha Stores
  how much does Nithara & Sons owe? -> dues name=Nithara & Sons
  constructor balance -> dues name=constructor
  overdue bills of Asha -> dues ask=overdue name=Asha
  address of Asha Stores -> party ask=address name=Asha Stores
  Nithara address sollu -> party ask=address name=Nithara
  आशा का फ़ोन नंबर -> party ask=phone name=आशा
  Asha ka gst number -> party ask=gstin name=Asha
  A.K. Traders e-mail -> party ask=email name=A.K. Traders
  when was Asha's last bill -> party ask=last_bill name=Asha
  what are Asha's points worth -> loyalty ask=value name=Asha
  Asha loyalty points -> loyalty name=Asha
  how many points does Asha have -> loyalty ask=points name=Asha
  basmati rice kahan rakha hai -> item ask=location name=basmati rice
  where can I find PVC Pipe 2 1/2"? -> item ask=location name=PVC Pipe 2 1/2"
  two and a half inch pvc pipe stock -> item ask=stock name=two and a half inch pvc pipe
  mosquito net stock -> item ask=stock name=mosquito net
  Tata Salt kitna bacha hai -> item ask=stock name=Tata Salt
  how much sugar is left -> item ask=stock name=sugar
  Asha ka udhar kitna bacha hai -> dues name=Asha
  cash kitna bacha hai -> cash_bank ask=cash
  Pen ka daam kya hai -> item ask=sale_price name=Pen
  Pen kitne ka hai -> item ask=sale_price name=Pen
  purchase price of Pen -> item ask=purchase_price name=Pen
  MRP of Coca-Cola -> item ask=mrp name=Coca-Cola
  cash in hand -> cash_bank ask=cash
  bank balance -> cash_bank ask=bank_total
  State Bank of India balance -> cash_bank name=State Bank of India
  how many bank accounts -> cash_bank ask=bank_count
  cheques to deposit -> cash_bank ask=cheques_in
  cheques to pay -> cash_bank ask=cheques_out
  open purchase bill 42 -> document doc_type=purchase number=42
  बिल ४२ खोलो -> document doc_type=sale number=42
  invoice no. INV 7 of Asha -> document doc_type=sale number=INV 7 name=Asha
  show Asha's last bill -> document doc_type=sale name=Asha
  open expenses -> screen screen=purchases.expenses
  open sale orders -> screen screen=sales.orders
  show estimates -> screen screen=sales.estimates`);

/**
 * The right-hand cell is the reason for asking back. It is change for a request to alter data,
 * subject when there is no topic or more than one, words when part of the question does not fit,
 * period for a span that is not offered, and date for dates that cannot be right, such as 31
 * February or a range that ends before it starts. Three periods in one question are still answered
 * in the table of reports, but the four in this one are not. A name of 81 letters is too long to
 * be taken.
 */
const doubts = rows(`
  delete all bills -> change
  Asha ka bill banao -> change
  total last month -> subject
  that one -> subject
  ?! -> subject
  sales and purchases -> subject
  profit and sales -> subject
  cash sales -> subject
  how many cheques -> subject
  kisne sabse zyada becha -> subject
  closing balance -> subject
  low stock last month -> subject
  online sales today -> words
  top 5 customers -> words
  Asha ka kitna bacha hai -> words
  sales excluding Asha -> words
  expired items -> words
  who sold the most -> words
  is Asha's bill paid -> words
  udhar ki bikri -> words
  when did Asha last pay -> words
  expenses for Asha -> words
  Asha balance last month -> words
  sales for ${'x'.repeat(81)} -> words
  sales last week -> period
  week wise sales -> period
  sales for last 7 days -> period
  sales in January -> period
  sales 2025 -> period
  sales from 01/04/2026 -> period
  kal se bikri -> period
  sales today, yesterday, this week and this year -> period
  sales on 31/02/2026 -> date
  sales from 15/04/2026 to 01/04/2026 -> date`);

// Each row becomes its own test with the question in its title, so a failure names the wording
// that broke.
test.each([...reports, ...records])('"%s" is %s', (question, meaning) => expect(read(question)).toBe(meaning));

test.each(doubts)('the assistant asks about "%s", because of its %s', (question, doubt) =>
  expect(read(question)).toBe(`asks back: ${doubt}`),
);

// The earlier question comes first in a row but second in the call to read. A follow-up borrows
// what it lacks: "purchases" after "total last month" keeps both the total and the period. The
// last two rows show the limits, since an earlier question that made no sense or asked for a
// change adds nothing to a question that is complete by itself.
test.each([
  ['total last month', 'purchases', 'purchase last_month ask=total'],
  ['Asha Stores', 'balance', 'dues name=Asha Stores'],
  ['blah', 'muthu balance', 'dues name=muthu'],
  ['delete all bills', 'sales today', 'sale today'],
])('after a question about "%s", "%s" is %s', (earlier, question, meaning) =>
  expect(read(question, earlier)).toBe(meaning),
);

test('there is a question for every report, document type, screen and detail', () => {
  const asWords = (id: string) => id.replaceAll('_', ' ');
  // The space after the id matters, because without it sale would also accept a reading as
  // sale_aging. No period is named, so either of the two defaults will do.
  for (const { id } of reportCatalogue.reports) expect(read(asWords(id))).toMatch(new RegExp(`^${id} (month|fy)`));
  for (const type of recordDocTypes) expect(read(`open ${asWords(type)} 7`)).toBe(`document doc_type=${type} number=7`);

  // The names stand in the order of recordScreens and must match it in number, so a new screen
  // needs its name at the same position. They are split at commas only. The spaces and line breaks
  // left around them go into the question, which must be understood all the same.
  const names = `dashboard, sales, estimates, proforma, payment-in, sale orders, delivery challans, sale returns, purchases,
    payment-out, expenses, purchase orders, purchase returns, parties, items, godowns, barcode generator, reports, cash & bank,
    cash in hand, cheques, accounting, rejections, activity, users, settings`;
  expect(names.split(',').map((name) => read(`open ${name}`))).toEqual(
    recordScreens.map((id) => `screen screen=${id}`),
  );
  // No question needs `ask=balance`, because the card shows the balance first anyway.
  const asked = records.map(([, meaning]) => /ask=(\w+)/.exec(meaning)?.[1]);
  // Lists the details that no row in the table of records asks for. A new detail without a
  // question of its own appears here and fails the test.
  expect(recordAsks.filter((ask) => !asked.includes(ask))).toEqual(['balance']);
});
