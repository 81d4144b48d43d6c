import type { GstErrorReview } from '@/core/api/gstReview';
import type { ReportParams } from '@/core/api/reports';
import type { T } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { UNKNOWN_RATE_CODE } from '@/domain/reports/returns/returnCheck';
import { linkQuery } from '../model/reportLink';
import { rowTarget } from '../model/rowTarget';

export const gstErrorTabs = ['business', 'item', 'party', 'invoice'] as const;

export type GstErrorTab = (typeof gstErrorTabs)[number];

export const isGstErrorTab = (text: unknown): text is GstErrorTab => gstErrorTabs.some((tab) => tab === text);

export const gstErrorTabLabels = {
  business: { chip: 'gstErr_business', title: 'gstErr_businessDetails' },
  item: { chip: 'gstErr_item', title: 'gstErr_itemErrors' },
  party: { chip: 'gstErr_party', title: 'gstErr_partyErrors' },
  invoice: { chip: 'gstErr_invoice', title: 'gstErr_invoiceErrors' },
} as const;

const codes = [
  'turnover_empty',
  'gstin_missing',
  'gstin_invalid',
  'gstin_state_mismatch',
  'gstin_outdated',
  'gstin_not_of_bill',
  'gstin_state_outdated',
  'gstin_state_returned',
  'state_missing',
  'hsn_empty',
  'hsn_digits_upto_5cr',
  'hsn_digits_above_5cr',
  'unit_missing',
  'unit_manual',
  'pos_empty',
  'igst_intra',
  'cgst_inter',
  'cgst_sgst_unequal',
  'non_gst',
] as const;

export function gstErrorText(code: string, t: T): string {
  if (code.startsWith(UNKNOWN_RATE_CODE)) return t('gstErr_rate', { rate: code.slice(UNKNOWN_RATE_CODE.length) });
  return t(`gstErr_code_${codes.find((known) => known === code) ?? 'unknown'}`);
}

export type GstErrorField = 'turnover' | 'gstin' | 'state' | 'hsn' | 'unit' | 'pos' | 'tax';

/**
 * Returns the field that an error belongs to. Some codes are matched by their beginning, so that e.g. an unknown HSN
 * error of a newer service still appears next to the HSN code.
 */
export function gstErrorField(code: string): GstErrorField {
  if (code === 'turnover_empty') return 'turnover';
  if (code === 'state_missing') return 'state';
  if (code === 'pos_empty') return 'pos';
  return (['gstin', 'hsn', 'unit'] as const).find((field) => code.startsWith(`${field}_`)) ?? 'tax';
}

export const gstErrorsOf = (errors: readonly string[], field: GstErrorField): string[] =>
  errors.filter((code) => gstErrorField(code) === field);

/** Warnings about a GSTIN that is no longer right. The file for the portal would still contain that GSTIN. */
const staleGstinCodes = ['gstin_outdated', 'gstin_not_of_bill', 'gstin_state_outdated', 'gstin_state_returned'];

/** Whether a group of errors must be looked at. Most warnings don't count, e.g. the one for goods without GST. */
export const needsLook = (review: GstErrorReview, tab: GstErrorTab): boolean =>
  gstErrorCount(review.counts, tab) > 0 ||
  (tab === 'invoice' &&
    review.invoices.some(({ warnings }) => warnings.some((code) => staleGstinCodes.includes(code))));

export const gstErrorCount = (
  counts: GstErrorReview['counts'] | null | undefined,
  tab: GstErrorTab | 'total',
): number => counts?.[tab] ?? 0;

export const gstErrorsPath = ({ from, to, firm_id }: ReportParams, tab: GstErrorTab = 'business'): string =>
  `${paths.report('gst-errors')}?${linkQuery(Object.entries({ from, to, firm_id, tab }))}`;

export const gstInvoicePath = ({ id, kind }: { readonly id: string; readonly kind: string }): string =>
  rowTarget({ ref: { kind: 'invoice', id }, doc_type: kind }) ?? paths.saleView(id);
