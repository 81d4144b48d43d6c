import type { GstErrorReview } from '@/core/api/gstReview';
import { gstinChange } from '@/core/company/firms';
import { stateName } from '@/core/messages/gstNames';
import type { PlainMessageId, T } from '@/core/messages/useT';
import type { TaxGroupSummary } from '@/data/company/taxRepository';
import { validateGstin } from '@/domain/gst/gstin';
import { ItemValidation } from '@/domain/items/itemValidation';
import { gstTypeLabel } from '../../parties/partyLabels';
import { reportDocTypeText } from '../model/reportLabels';
import { gstErrorField, gstErrorsOf } from './gstErrors';
import type { FirmFix, ItemFix } from './gstFixes';

type Found<List extends 'firms' | 'items' | 'parties' | 'invoices'> = GstErrorReview[List][number];

export function gstinFixProblem(gstin: string, state: string): PlainMessageId | null {
  const problem = gstin.trim() ? validateGstin(gstin, state) : null;
  return problem && (problem === 'state_mismatch' ? 'err_gstinStateMismatch' : 'partyError_gstin_invalid');
}

export function hsnFixProblem(hsn: string, service: boolean): PlainMessageId | null {
  const problems = ItemValidation.validate({ kind: service ? 'service' : 'goods', hsnSac: hsn });
  if (!ItemValidation.forField(problems, 'hsn_sac')) return null;
  return service ? 'itemError_sac_invalid' : 'itemError_hsn_invalid';
}

/**
 * Builds the row of a firm in the GST review. `fix` has the values that the user has entered, `saved` those saved since
 * the review.
 */
export function reviewFirmRow(firm: Found<'firms'>, t: T, fix?: FirmFix, saved?: FirmFix) {
  const { gstin, state } = fix ?? firm;
  const needsGstin = firm.gstin !== '' || firm.errors.includes('gstin_missing');
  const lacking = [...(gstin.trim() || !needsGstin ? [] : ['gstin_missing']), ...(state ? [] : ['state_missing'])];
  return {
    id: firm.id,
    name: firm.name,
    gstin,
    state,
    stateName: stateName(state, t) ?? '',
    problem: gstinFixProblem(gstin, state),
    errors: fix ? lacking : firm.errors,
    gstinChange: gstinChange((saved ?? firm).gstin, gstin),
  };
}

export function reviewItemRow(item: Found<'items'>, fix: ItemFix, taxGroups: readonly TaxGroupSummary[], t: T) {
  const { hsn = item.hsn, taxId = item.taxId } = fix;
  const group = taxGroups.find(({ id }) => id === taxId);
  // A single rate such as IGST@18% is not among `taxGroups`. Its name comes from the service's review, until the user
  // chooses another tax.
  const taxName = fix.taxId === undefined ? item.taxName : '';
  const others = item.errors.filter((code) => gstErrorField(code) !== 'hsn');
  const untaxed = taxId === null || group?.exempt ? ['non_gst'] : [];
  return {
    id: item.id,
    name: item.name,
    service: item.service,
    unit: item.unit,
    hsn,
    taxId: taxId ?? '',
    taxLabel: (group?.name ?? taxName) || t('sales_taxNone'),
    hsnEditable: gstErrorsOf(item.errors, 'hsn').length > 0,
    taxEditable: item.warnings.includes('non_gst'),
    problem: fix.hsn ? hsnFixProblem(fix.hsn, item.service) : null,
    errors: fix.hsn === undefined ? item.errors : [...others, ...(hsn ? [] : ['hsn_empty'])],
    warnings: fix.taxId === undefined ? item.warnings : untaxed,
  };
}

export const reviewPartyRow = (party: Found<'parties'>, t: T) => ({
  ...party,
  stateName: stateName(party.state, t) ?? '',
  gstTypeLabel: gstTypeLabel(party.gstType),
});

export const reviewInvoiceRow = (invoice: Found<'invoices'>, t: T) => ({
  ...invoice,
  type: reportDocTypeText(invoice.kind, t),
  stateName: stateName(invoice.pos, t) ?? '',
});

export type ReviewFirmRow = ReturnType<typeof reviewFirmRow>;
export type ReviewItemRow = ReturnType<typeof reviewItemRow>;
