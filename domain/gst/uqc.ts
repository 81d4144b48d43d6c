import { gstUnits } from './gstUnits';

/** The unit codes (UQC) that GST returns accept. */
export const uqcCodes: readonly string[] = gstUnits.map(([code]) => code);

const others = 'OTH';
const notApplicable = 'NA';

function validUnitUqc(code: string): boolean {
  return uqcCodes.includes(code);
}

function forSystemUnit(code: string): string {
  return validUnitUqc(code) ? code : others;
}

/** Returns "OTH" (others) for a unit that the user has created, since its official code is unknown. */
function forCustomUnit(): string {
  return others;
}

function forLine(isService: boolean, code?: string | null): string {
  return isService ? notApplicable : forSystemUnit(code ?? '');
}

export const Uqc = { others, notApplicable, validUnitUqc, forSystemUnit, forCustomUnit, forLine } as const;
