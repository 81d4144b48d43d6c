import type { PlainMessageId } from '@/core/messages/useT';
import { catalogueLabel } from './reportDefs';
import type { LabelTable } from './reportLabels';
import { entryFor } from './rowValues';

export const gstSectionLabels: LabelTable = {
  b2b: 'gstr1_sec_B2b',
  b2cl: 'gstr1_sec_B2cl',
  b2cs: 'gstr1_sec_B2cs',
  cdnr: 'gstr1_sec_Cdnr',
  cdnur: 'gstr1_sec_Cdnur',
  exp: 'gstr1_sec_Exp',
  nil: 'gstr1_sec_Nil',
  at: 'gstr1_sec_At',
  atadj: 'gstr1_sec_Atadj',
  hsn_b2b: 'gstr1_sec_HsnB2b',
  hsn_b2c: 'gstr1_sec_HsnB2c',
  docs: 'gstr1_sec_Docs',
};

/** What users must know about a section of GSTR-1 besides its figures. */
export const gstSectionNotes: LabelTable = { at: 'gstr1_advancesNote' };

export const gst3bLineLabels: LabelTable = {
  outward_taxable: 'gstr3b_line_outwardTaxable',
  outward_zero: 'gstr3b_line_outwardZero',
  outward_nil: 'gstr3b_line_outwardNil',
  inward_rcm: 'gstr3b_line_inwardRcm',
  outward_non_gst: 'gstr3b_line_outwardNonGst',
  itc_available: 'gstr3b_line_itcAvailable',
  itc_import_goods: 'gstr3b_line_itcImportGoods',
  itc_import_services: 'gstr3b_line_itcImportServices',
  itc_rcm: 'gstr3b_line_itcRcm',
  itc_isd: 'gstr3b_line_itcIsd',
  itc_other: 'gstr3b_line_itcOther',
  itc_ineligible: 'gstr3b_line_itcIneligible',
  itc_17_5: 'gstr3b_line_itc175',
  itc_ineligible_other: 'gstr3b_line_itcIneligibleOther',
  inward_exempt: 'gstr3b_line_inwardExempt',
  inward_non_gst: 'gstr3b_line_inwardNonGst',
};

const GSTR9_LINE = 'g9_';

/** Label of a line of GSTR-3B or GSTR-9. */
export const gstLineLabel = (line: string): PlainMessageId | null =>
  line.startsWith(GSTR9_LINE)
    ? catalogueLabel(`gstr9_line_${line.slice(GSTR9_LINE.length)}`)
    : entryFor(gst3bLineLabels, line);
