import { larger } from '../money/larger';
import { smaller } from '../money/smaller';
import { type BillSide, DocTypeSpecs } from './documentTypes';

export type { BillSide };

/** A planned set-off of this bill against another one. */
export interface BillLinkRow {
  /** Id of the other bill. */
  readonly invoiceId: string;
  readonly amountMinor: bigint;
  /** How much of the other bill can be set off, including the part that is already set off against this bill. */
  readonly availableMinor: bigint;
}

type BillLinkProblem = 'row_not_positive' | 'duplicate_bill' | 'over_available' | 'over_linked';

const side = (docType: string): BillSide | null => DocTypeSpecs.find(docType)?.billSide ?? null;

function canLink(docType: string, otherType: string): boolean {
  const [one, other] = [side(docType), side(otherType)];
  return one !== null && other !== null && one !== other;
}

const fill = (wanted: bigint, available: bigint): bigint => larger(smaller(wanted, available), 0n);

function check(limit: bigint, settled: bigint, rows: readonly BillLinkRow[]): BillLinkProblem | null {
  if (rows.some((row) => row.amountMinor <= 0n)) return 'row_not_positive';
  if (new Set(rows.map((row) => row.invoiceId)).size < rows.length) return 'duplicate_bill';
  if (rows.some((row) => row.amountMinor > row.availableMinor)) return 'over_available';
  return rows.reduce((sum, row) => sum + row.amountMinor, settled) > limit ? 'over_linked' : null;
}

/** Rules for setting off two bills against each other. The party must owe one of them, and the company the other. */
export const BillLinks = { side, canLink, fill, check } as const;
