/*
 * Builds the reports that sum sales and credit notes by HSN or SAC code. `byCode` makes a report
 * from a line filter: it reads the outward lines once, then answers the `items` view with one row
 * per item or else with one row per code, both through `summed`.
 */
import { sum } from '@/domain/money/decimal';
import { gstOf } from '@/domain/reports/paiseLines';
import { addTaxed, isReturnNote, type ReturnLine } from '@/domain/reports/returns/returnLines';
import { groupedBy } from '@/domain/shared/groupedBy';
import type { Asked, Cells, Report } from '../engine/report';
import { byName, shownQty } from '../engine/sums';
import { outwardLines } from './returnBooks';

/** The sums of some lines, as cells of a row. Lines of credit notes have negative amounts. */
function summed(lines: readonly ReturnLine[]): Cells {
  const amounts = addTaxed(lines);
  const other = lines.reduce((total, line) => total + line.other, 0n);
  return { ...amounts, other_taxes: other, value: amounts.taxable + gstOf(amounts) + other };
}

function itemRows({ params: { hsn, doc_type: docType } }: Asked, lines: readonly ReturnLine[]): Cells[] {
  const chosen = lines.filter(({ code, bill }) => (!hsn || code === hsn) && (!docType || bill.type === docType));
  // Lines without an item, such as extra charges, are grouped by unit and name instead. The
  // document type is part of the key, so sales and credit notes stay apart.
  const rows = groupedBy(chosen, ({ bill, itemId, name, unit }) => `${bill.type} ${itemId || `${unit} ${name}`}`).map(
    (same) => {
      const [{ itemId, name, unit, isCharge }] = same;
      // Added first and rounded once, so small parts do not vanish.
      const qty = shownQty(sum(same.map((line) => line.qty)));
      return { ...summed(same), id: itemId, item_name: name, qty: isCharge ? null : `${qty.toFixed()} ${unit}`.trim() };
    },
  );
  return byName(rows, 'item_name');
}

const byCode =
  (takes: (line: ReturnLine) => boolean, { withType }: { readonly withType: boolean }): Report =>
  async (asked) => {
    const lines = (await outwardLines(asked)).filter(takes);
    // A function, so the grouping is skipped for the items view. With equal codes, the id puts
    // sales (0) before credit notes (1).
    const codes = () =>
      groupedBy(lines, ({ bill, code }) => `${bill.type} ${code}`).map((same) => {
        const [{ bill, code }] = same;
        const ref = code ? { kind: 'hsn', id: code } : null;
        return {
          ...summed(same),
          id: Number(isReturnNote(bill)),
          ref,
          hsn: code,
          doc_type: withType ? bill.type : null,
        };
      });
    return {
      rows: asked.params.view === 'items' ? itemRows(asked, lines) : byName(codes(), 'hsn'),
      totals: () => ({ add_cess: null, flood_cess: null }),
    };
  };

export const hsnSummary = byCode(({ bill }) => !isReturnNote(bill), { withType: false });

export const sacSummary = byCode(({ isService }) => isService, { withType: true });
