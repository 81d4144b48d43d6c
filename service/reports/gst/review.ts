/*
 * Collects what is wrong with a period's sales and credit notes before they are reported in a GST
 * return. `reviewReturn` reads the outward lines once, and these decide which items, parties and
 * bills are examined; firms are chosen by the request instead. The rules themselves are in
 * `ReturnCheck`, while the functions here fetch the rows and shape them for it. Firms must be
 * checked before items, because their turnover gives the band on which the item check depends.
 * Errors are counted, warnings are only shown.
 */
import { agreedTermsOf } from '@/data/documents/agreedTerms';
import { bool, minor, str, text } from '@/data/store/rowReaders';
import { raw, sql } from '@/data/store/sql';
import { type PlaceTerms, ReturnCheck } from '@/domain/reports/returns/returnCheck';
import type { ReturnLine } from '@/domain/reports/returns/returnLines';
import { groupedBy } from '@/domain/shared/groupedBy';
import { letterhead } from '../books/letterhead';
import { type Asked, rowsOf } from '../engine/report';
import { outwardLines } from './returnBooks';

/**
 * Concessions chosen by the user. If both are false, an item with a missing or manual unit and a
 * bill with an empty place of supply are errors.
 */
interface Leniency {
  readonly unitsAsOthers: boolean;
  readonly emptyStateIntra: boolean;
}

/**
 * What the four kinds of record have in common. Firms and parties have no `warnings`.
 */
interface Findings {
  readonly errors: readonly string[];
  readonly warnings?: readonly string[];
}

/**
 * A warning alone is enough to keep a record in the list.
 */
const hasFinding = ({ errors, warnings = [] }: Findings) => errors.length + warnings.length > 0;
/**
 * Counts error codes, not records: an item with two errors adds 2.
 */
const errorsIn = (records: readonly Findings[]) => records.reduce((count, { errors }) => count + errors.length, 0);
/**
 * Passes the ids as one JSON array, which `json_each` turns into rows, so the query has the same
 * shape for any number of ids. An empty list matches nothing.
 */
const among = (ids: readonly string[]) => sql`(SELECT value FROM json_each(${JSON.stringify([...new Set(ids)])}))`;

/**
 * Checks the chosen firm or all firms. Firms without errors are included as well, because the app needs them to save
 * the turnover.
 */
async function checkFirms(asked: Asked) {
  const chosen = asked.params.firm_id;
  // Without a chosen firm the condition is `1`, which keeps every row. The id settles the order of
  // firms with equal names.
  const rows = await rowsOf(
    asked,
    sql`SELECT * FROM firms WHERE ${chosen ? sql`id = ${chosen}` : raw('1')} ORDER BY is_default DESC, name COLLATE NOCASE, id`,
  );
  // Null means that no turnover was entered and must stay distinct from a turnover of zero.
  const turnovers = rows.map((row) =>
    row.aggregate_turnover_minor === null ? null : minor(row, 'aggregate_turnover_minor'),
  );
  // A missing GSTIN is an error only if no checked firm has one, and `letterhead` finds none on the period's bills
  // either. Otherwise the firm without a GSTIN may simply be unregistered.
  const hasGstin = (await letterhead(asked)).gstin !== null || rows.some((row) => text(row, 'gstin') !== '');
  const firms = rows.map((row) => {
    const [gstin, state] = [text(row, 'gstin'), text(row, 'state_code')];
    // Only `gstin_missing` depends on the other firms. An invalid GSTIN or a missing state is
    // reported for each firm regardless.
    const errors = ReturnCheck.registration(gstin, state).filter((code) => !hasGstin || code !== 'gstin_missing');
    return {
      id: row.id,
      name: text(row, 'name'),
      gstin,
      state,
      turnover_minor: str(row, 'aggregate_turnover_minor'),
      errors,
    };
  });
  return { firms, band: ReturnCheck.band(turnovers) };
}

async function checkItems(
  asked: Asked,
  lines: readonly ReturnLine[],
  check: (item: Parameters<typeof ReturnCheck.item>[0]) => string[],
) {
  // The left joins keep items without a unit or tax, which are among those to be reported. `TRIM`
  // makes a code of blanks count as empty. A line without an item finds no row here; its missing
  // HSN code is reported with the bill.
  const rows = await rowsOf(
    asked,
    sql`SELECT item.id, item.name, item.kind, TRIM(item.hsn_sac) AS hsn, item.gst_rate, unit.code AS unit, unit.uqc,
        g.id AS tax_id, COALESCE(g.name, r.name) AS tax_name, g.exempt, r.id AS rate_id
      FROM items item LEFT JOIN units unit ON unit.id = item.unit_id LEFT JOIN tax_groups g ON g.id = item.tax_group_id
        LEFT JOIN tax_rates r ON r.id = item.tax_rate_id
      WHERE item.id IN ${among(lines.map(({ itemId }) => itemId))} ORDER BY item.name COLLATE NOCASE, item.id`,
  );
  return rows.map((row) => {
    const unit = text(row, 'unit');
    const item = {
      hsn: text(row, 'hsn'),
      service: row.kind === 'service',
      unit,
      manual: ReturnCheck.isManualUnit(unit, text(row, 'uqc')),
    };
    // The exempt test must come first: an exempt tax group has an id as well and would otherwise
    // count as `gst`, without the warning.
    const tax = bool(row, 'exempt') ? 'exempt' : row.tax_id || row.rate_id ? 'gst' : 'none';
    return {
      id: row.id,
      name: text(row, 'name'),
      ...item,
      tax,
      tax_id: row.tax_id,
      tax_name: text(row, 'tax_name'),
      rate: text(row, 'gst_rate') || '0',
      errors: check(item),
      warnings: tax === 'gst' ? [] : ['non_gst'],
    };
  });
}

/**
 * Looks only at customers registered as regular or composition, so an unregistered one is not
 * reported for having no GSTIN.
 */
async function checkParties(asked: Asked, lines: readonly ReturnLine[]) {
  const rows = await rowsOf(
    asked,
    sql`SELECT id, name, gst_type, gstin, state_code FROM parties WHERE gst_type IN ('regular', 'composition')
      AND id IN ${among(lines.map(({ bill }) => bill.partyId))} ORDER BY name COLLATE NOCASE, id`,
  );
  return rows.map((row) => {
    const [gstin, state] = [text(row, 'gstin'), text(row, 'state_code')];
    const errors = ReturnCheck.registration(gstin, state);
    return { id: row.id, name: text(row, 'name'), gst_type: row.gst_type, gstin, state, errors };
  });
}

/** What decided the place of supply of each document in `lines`, by the document's id. */
async function placeTermsOf(asked: Asked, lines: readonly ReturnLine[]): Promise<Map<string, PlaceTerms>> {
  // Only finalized credit notes that are not deleted count as returns, so deleting the last one
  // clears `has_returns`. The inner query skips null references, because with a null in the list
  // `IN` would give null instead of 0 for bills without returns.
  const rows = await rowsOf(
    asked,
    sql`SELECT id, agreed, revision, id IN (
        SELECT ref_invoice_id FROM invoices
        WHERE ref_invoice_id IS NOT NULL AND doc_type = 'credit_note' AND status = 'finalized' AND deleted_at IS NULL
      ) AS has_returns
      FROM invoices WHERE buyer_gstin <> '' AND id IN ${among(lines.map(({ bill }) => bill.id))}`,
  );
  return new Map(
    rows.map((row) => [
      text(row, 'id'),
      { partyState: agreedTermsOf(row)?.partyState ?? null, hasReturns: bool(row, 'has_returns') },
    ]),
  );
}

/** For documents without a GSTIN, whose place of supply is not compared with one. */
const noPlaceTerms: PlaceTerms = { partyState: null, hasReturns: false };

/**
 * Checks a GSTR-1 return before it is filed: the period's sales and credit notes, and their firms, items and parties.
 */
export async function reviewReturn(asked: Asked, { unitsAsOthers, emptyStateIntra }: Leniency) {
  const lines = await outwardLines(asked);
  const { firms, band } = await checkFirms(asked);
  const items = await checkItems(asked, lines, (item) => ReturnCheck.item(item, band, unitsAsOthers));
  const parties = await checkParties(asked, lines);
  const placeTerms = await placeTermsOf(asked, lines);
  // Makes one record per document, however many lines it has. A document missing from `placeTerms`
  // has no GSTIN and gets `noPlaceTerms`.
  const invoices = groupedBy(lines, ({ bill }) => bill).map((own) => {
    const [{ bill }] = own;
    const { id, type: kind, number, partyName: party_name, place: pos } = bill;
    return {
      id,
      kind,
      number,
      party_name,
      pos,
      ...ReturnCheck.bill(bill, own, { emptyStateIntra, ...(placeTerms.get(id) ?? noPlaceTerms) }),
    };
  });
  // Without a band, this adds one error to the business count, even if several firms were checked.
  const turnoverErrors = band ? [] : ['turnover_empty'];
  const business = turnoverErrors.length + errorsIn(firms);
  const [item, party, invoice] = [errorsIn(items), errorsIn(parties), errorsIn(invoices)];
  return {
    counts: { business, item, party, invoice, total: business + item + party + invoice },
    turnover_band: band,
    turnover_errors: turnoverErrors,
    firms,
    items: items.filter(hasFinding),
    parties: parties.filter(hasFinding),
    invoices: invoices.filter(hasFinding),
  };
}
