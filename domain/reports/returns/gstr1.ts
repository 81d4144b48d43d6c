import { type Decimal, sum, zero } from '../../money/decimal';
import { compareText } from '../../shared/compareText';
import { groupedBy } from '../../shared/groupedBy';
import {
  addTaxed,
  isExportBill,
  isInterState,
  isReturnNote,
  isToRegistered,
  type ReturnBill,
  type ReturnLine,
  supplyPlaceOf,
  type TaxedPaise,
} from './returnLines';

/** The last two sections are for advances. They stay empty, since the app charges no tax on advances. */
export const gstr1Sections = ['b2b', 'b2cl', 'b2cs', 'cdnr', 'cdnur', 'exp', 'nil', 'at', 'atadj'] as const;
export type Gstr1Section = (typeof gstr1Sections)[number];

/**
 * Whether a bill is so large that it is listed individually if it goes to a consumer in another state. The limit was
 * lowered on 1 August 2024.
 */
const isLarge = ({ date, totalMinor }: ReturnBill['named']) =>
  totalMinor > (date < '2024-08-01' ? 250_000_00n : 100_000_00n);

export function gstr1SectionOf({ bill, kind }: ReturnLine): Gstr1Section {
  if (kind !== 'taxable' && kind !== 'zero_rated') return 'nil';
  const note = isReturnNote(bill);
  if (isExportBill(bill)) return note ? 'cdnur' : 'exp';
  if (isToRegistered(bill)) return note ? 'cdnr' : 'b2b';
  if (!isInterState(bill)) return 'b2cs';
  if (note) return isLarge(bill) || isLarge(bill.named) ? 'cdnur' : 'b2cs';
  return isLarge(bill) ? 'b2cl' : 'b2cs';
}

/** The codes differ in one letter: "INTR" means between states, and "INTRA" within one state. */
export const nilSupplyType = (bill: ReturnBill): string =>
  `${isInterState(bill) ? 'INTR' : 'INTRA'}${isToRegistered(bill) ? 'B2B' : 'B2C'}`;

/** Groups the lines of a section into the records that the return lists. */
export function gstr1Records(outward: readonly ReturnLine[], section: Gstr1Section): [ReturnLine, ...ReturnLine[]][] {
  const lines = outward.filter((line) => gstr1SectionOf(line) === section);
  if (section === 'nil') return groupedBy(lines, ({ bill }) => nilSupplyType(bill));
  if (section !== 'b2cs') return groupedBy(lines, ({ bill }) => bill);
  return groupedBy(lines, ({ bill, rate }) => `${supplyPlaceOf(bill)} ${isInterState(bill)} ${rate}`).sort(
    ([a], [b]) => compareText(supplyPlaceOf(a.bill), supplyPlaceOf(b.bill)) || a.rate - b.rate,
  );
}

export interface HsnRecord extends TaxedPaise {
  readonly code: string;
  /** Name of the first item with this code, unit and rate. */
  readonly name: string;
  readonly uqc: string;
  readonly rate: number;
  readonly qty: Decimal;
}

/** Adds up lines by HSN code, unit and rate. Services have no quantity. */
export function hsnRecords(lines: readonly ReturnLine[]): HsnRecord[] {
  return groupedBy(lines, ({ code, uqc, rate }) => `${rate} ${uqc} ${code}`)
    .map((same) => {
      const { code, name, uqc, rate, isService } = same.find((line) => !line.isCharge) ?? same[0];
      return { code, name, uqc, rate, qty: isService ? zero : sum(same.map(({ qty }) => qty)), ...addTaxed(same) };
    })
    .sort((a, b) => compareText(a.code, b.code) || compareText(a.uqc, b.uqc) || a.rate - b.rate);
}

export const gstr1HsnLists = (outward: readonly ReturnLine[]) => ({
  hsn_b2b: hsnRecords(outward.filter(({ bill }) => isToRegistered(bill))),
  hsn_b2c: hsnRecords(outward.filter(({ bill }) => !isToRegistered(bill))),
});

/** A sale or credit note with a number. */
interface IssuedDocument {
  readonly type: string;
  readonly number: string;
  /** Id of the number series. Empty if the number was not taken from a series. */
  readonly seriesId: string;
  /** Also true for a deleted document. */
  readonly cancelled: boolean;
}

export interface IssuedSeries {
  readonly type: string;
  readonly from: string;
  readonly to: string;
  readonly count: number;
  readonly cancelled: number;
}

/** The first and last number of each series, and how many numbers were used. */
export function issuedSeries(documents: readonly IssuedDocument[]): IssuedSeries[] {
  const counted = documents.map((document) => {
    const counter = document.number.match(/\d+/g)?.at(-1) ?? '';
    const prefix = document.number.slice(0, document.number.lastIndexOf(counter));
    return { ...document, counter: Number(counter), series: `${document.type} ${document.seriesId} ${prefix}` };
  });
  return groupedBy(counted, ({ series }) => series)
    .map((series) => {
      const [first] = series.sort((a, b) => a.counter - b.counter);
      // Several bills can have the same number, since the number of a deleted bill can be used again.
      const numbers = groupedBy(series, ({ number }) => number);
      const cancelled = numbers.filter((documentsOfNumber) =>
        documentsOfNumber.every((document) => document.cancelled),
      ).length;
      return {
        type: first.type,
        from: first.number,
        to: series.at(-1)?.number ?? '',
        count: numbers.length,
        cancelled,
      };
    })
    .sort((a, b) => compareText(b.type, a.type) || compareText(a.from, b.from));
}
