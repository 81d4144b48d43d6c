/*
 * Measures the work behind a printed bill and an exported sheet. The first two parts render
 * made-up data at two sizes, one ten times the other, so the ratio shows how the time grows with
 * length. The last part needs the large company and compares all the queries for printing one bill
 * with the three that read its stored rows. Inputs are built before the timing, so only rendering
 * or reading is counted.
 */
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { LedgerQueries } from '@/data/ledger/ledgerQueries';
import { PartyRepository } from '@/data/parties/partyRepository';
import { PrintingRepository } from '@/data/printing/printingRepository';
import type { SqlQuery } from '@/data/store/sql';
import { htmlThemes } from '@/printing/model/pageOptions';
import { renderHtml } from '@/printing/pages/renderHtml';
import { sampleModel } from '@/printing/sample/sampleModel';
import { xlsxBytes } from '@/printing/sheets/xlsx';
import { busy, openLargeCompany } from './largeCompany';
import { measure } from './measure';

// With ten times as many lines, a page or workbook should take at most fifteen times as long.
const billOf = (length: number) => {
  // Repeats the sample's own lines in turn until the length is reached, each with its own `sl`.
  // The sample needs at least one line, or the remainder would be NaN and the copies empty.
  const { lines } = sampleModel();
  return sampleModel({
    lines: Array.from({ length }, (_, index) => ({ ...lines[index % lines.length], sl: `${index}` })),
  });
};
const [long, short] = [billOf(600), billOf(60)];
for (const theme of htmlThemes) {
  await measure(
    `a page of 600 lines beside one of 60, ${theme}`,
    () => renderHtml(long, theme),
    () => renderHtml(short, theme),
  );
}

/**
 * Mixes the kinds of cell: text with an ampersand and Devanagari letters, whole and fractional
 * numbers such as 0.25, and an empty cell.
 */
const sheetOf = (length: number) =>
  Array.from({ length }, (_, index) => [
    '26/12/2026',
    'Sale',
    `INV/${index}`,
    'राम & Sons',
    index / 4,
    99.99,
    null,
    'Paid',
  ]);
const [many, few] = [sheetOf(100_000), sheetOf(10_000)];
// Uses fewer runs than the default, which would build eighteen workbooks of each size.
await measure(
  'a workbook of 100,000 rows beside one of 10,000',
  () => xlsxBytes('Stock', many),
  () => xlsxBytes('Stock', few),
  { runs: 5, warmUp: 1 },
);

const { companyId, partyId, itemId } = busy;
const db = await openLargeCompany();
/**
 * Takes any one sale of the busy customer, since the query sets no order.
 */
const id = `${(await db.get('SELECT id FROM invoices WHERE party_id = ? AND doc_type = ? LIMIT 1', [partyId, 'sale'])).id}`;
const run = (queries: readonly SqlQuery[]) => Promise.all(queries.map(({ sql, params }) => db.getAll(sql, params)));
/**
 * These three queries are also part of `printed`, so the ratio shows what the other six add.
 */
const stored = [InvoiceRepository.invoiceQuery(id), InvoiceRepository.linesQuery(id), InvoiceRepository.taxesQuery(id)];
const printed = [
  ...stored,
  InvoiceRepository.settlementQuery(id),
  InvoiceRepository.lineSourcesQuery(id),
  PartyRepository.partyQuery(partyId),
  PrintingRepository.customValuesQuery(id),
  PrintingRepository.itemDetailsQuery([itemId]),
  PrintingRepository.bankAccountsQuery(companyId),
];
await measure(
  "a bill's reads among 20,000, beside its stored rows alone",
  () => run(printed),
  () => run(stored),
);
/**
 * This customer's journal has more than 3,500 AR lines, from about 500 bills and 3,000 payments,
 * so the balance is the heaviest case in these books.
 */
const balance = LedgerQueries.partyBalanceQuery({ companyId, partyId });
await measure(
  'the same with the balance of the busiest customer',
  () => run([...printed, balance]),
  () => run(stored),
);
await db.close();
