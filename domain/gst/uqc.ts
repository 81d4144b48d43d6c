/** The unit quantity codes that GST returns accept. */
export const uqcCodes: readonly string[] = (
  'BAG BAL BDL BKL BOU BOX BTL BUN CAN CBM CCM CMS CTN DOZ DRM GGK GMS GRS GYD KGS KLR KME LTR MLT MTR MTS NOS OTH PAC ' +
  'PCS PRS QTL ROL SET SQF SQM SQY TBS TGM THD TON TUB UGS UNT YDS'
).split(' ');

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
