import { gstUnits } from './gstUnits';

/** The unit quantity codes that GST returns accept. */
export const uqcCodes: readonly string[] = gstUnits.map(([code]) => code);

const others = 'OTH';
const notApplicable = 'NA';

function validUnitUqc(code: string): boolean {
  return uqcCodes.includes(code);
}

function forSystemUnit(code: string): string {
  return validUnitUqc(code) ? code : others;
}

/** Nobody knows which official unit a unit of the user's own making stands for. */
function forCustomUnit(): string {
  return others;
}

function forLine(isService: boolean, code?: string | null): string {
  return isService ? notApplicable : forSystemUnit(code ?? '');
}

export const Uqc = { others, notApplicable, validUnitUqc, forSystemUnit, forCustomUnit, forLine } as const;
