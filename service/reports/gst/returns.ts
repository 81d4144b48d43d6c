import { firmStateFor } from '@/domain/gst/gstSides';
import { gstr9Report } from '@/domain/reports/catalogue/gstr9';
import { gstr1HsnLists, gstr1Records, gstr1SectionOf, gstr1Sections } from '@/domain/reports/returns/gstr1';
import { gstr3bSections } from '@/domain/reports/returns/gstr3b';
import { gstr9Sections } from '@/domain/reports/returns/gstr9';
import {
  addTaxed,
  isOutward,
  isReturnNote,
  type ReturnLine,
  supplyPlaceOf,
} from '@/domain/reports/returns/returnLines';
import { compareText } from '@/domain/shared/compareText';
import { groupedBy } from '@/domain/shared/groupedBy';
import { letterhead } from '../books/letterhead';
import type { Asked, Cells, Computed, Report } from '../engine/report';
import { inwardLines, numbersUsed, outwardLines } from './returnBooks';

/**
 * Adds totals to rows that hold their `lines`. A document has one row for each tax rate, but its value must count only
 * once.
 */
function overLines(rows: readonly Cells[], sign: 1n | -1n = 1n): Computed {
  const sums = (shown: readonly Cells[]) => {
    const lines = shown.flatMap((row) => (row.lines ?? []) as readonly ReturnLine[]);
    const bills = [...new Set(lines.map(({ bill }) => bill))];
    const value = bills.reduce((sum, bill) => (isReturnNote(bill) ? sum - bill.totalMinor : sum + bill.totalMinor), 0n);
    return { ...addTaxed(lines, sign), value: sign * value };
  };
  return { rows, figures: sums, totals: sums };
}

/**
 * Returns a row for each tax rate of each document. `sectionOf` gives the section of the GST return to which a line
 * belongs: lines with the same rate but different sections get separate rows.
 */
function documentRows(lines: readonly ReturnLine[], sign: 1n | -1n, sectionOf: (line: ReturnLine) => string): Cells[] {
  return groupedBy(lines, ({ bill }) => bill).flatMap((own) =>
    groupedBy(own, (line) => `${sectionOf(line)} ${line.rate}`)
      .sort(([a], [b]) => a.rate - b.rate)
      .map((same): Cells => {
        const [{ bill, rate }] = same;
        return {
          ...addTaxed(same, sign),
          lines: same,
          ref: { kind: 'invoice', id: bill.id },
          doc_type: bill.type,
          gstin: bill.gstin,
          party_name: bill.partyName,
          number: bill.number,
          date: bill.date,
          note_no: bill.number,
          note_date: bill.date,
          invoice_no: bill.named.number,
          invoice_date: bill.named.date,
          value: sign * (isReturnNote(bill) ? -bill.totalMinor : bill.totalMinor),
          rate,
          cess_rate: Math.max(...same.map((line) => (line.taxed ? line.cessRate : 0))),
          reverse_charge: bill.reverseCharge ? 'Y' : 'N',
          // On the purchase side, `place` is the supplier's state. The goods are supplied to the firm.
          pos: isOutward(bill) ? supplyPlaceOf(bill) : firmStateFor(bill.firmState, bill.place),
        };
      }),
  );
}

async function sectionRows(asked: Asked, outward: readonly ReturnLine[]): Promise<Cells[]> {
  const sections = gstr1Sections.map((section): Cells => {
    const records = gstr1Records(outward, section);
    const lines = records.flat();
    const sums = addTaxed(lines);
    return {
      ...(section === 'nil' ? { taxable: sums.taxable } : sums),
      lines,
      gst_section: section,
      records: records.length,
      ref: { kind: 'gst_section', id: section },
      drill_view: section.startsWith('cdn') ? 'sale_return' : 'sale',
    };
  });
  // The HSN lists repeat the amounts of the sections above. Their rows have no `lines`, so the totals leave them out.
  const codes = Object.entries(gstr1HsnLists(outward)).map(([section, records]) => ({
    ...addTaxed(records),
    gst_section: section,
    records: records.length,
  }));
  return [...sections, ...codes, { gst_section: 'docs', records: (await numbersUsed(asked)).length }];
}

export const gstr1: Report = async (asked) => {
  const { view, section } = asked.params;
  const outward = await outwardLines(asked);
  if (view === 'summary') return overLines(await sectionRows(asked, outward));
  const notes = view === 'sale_return';
  const lines = outward.filter(
    (line) => isReturnNote(line.bill) === notes && (!section || gstr1SectionOf(line) === section),
  );
  const sign = notes ? -1n : 1n;
  return overLines(documentRows(lines, sign, gstr1SectionOf), sign);
};

export const gstr2: Report = async (asked) => {
  const rows = documentRows(await inwardLines(asked), 1n, () => '');
  return overLines(rows.sort((a, b) => compareText(`${a.date}`, `${b.date}`)));
};

export const gstr3b: Report = async (asked) => ({
  rows: [],
  sections: gstr3bSections(await outwardLines(asked), await inwardLines(asked)),
});

export const gstr9: Report = async (asked) => {
  const { firmId, firmName, gstin } = await letterhead(asked);
  const ofFirm = { ...asked, params: { firm_id: firmId, ...asked.params } };
  const start = Number(asked.from.slice(0, 4));
  const filer = { year: `${start}-${start + 1}`, gstin: gstin ?? '', name: firmName };
  const [outward, inward] = [await outwardLines(ofFirm), await inwardLines(ofFirm)];
  return { rows: [], sections: gstr9Sections(gstr9Report.sections ?? [], filer, outward, inward) };
};
