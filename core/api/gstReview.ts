/*
 * Asks the service to check the data behind a GST return and converts its findings for the review
 * screens. `reviewGstErrors` sends the report's parameters with two switches, and `toReview`
 * renames the fields of the answer and fills the gaps. Firms, items, parties and invoices each
 * carry their own error codes, and items and invoices also carry warnings. The service does the
 * checking, and nothing is judged here.
 */
import { apiPath } from './apiPath';
import type { ApiClient } from './client';
import type { ReportParams } from './reports';

interface Problems {
  /** Error codes. The review screens have a text for each. */
  readonly errors: readonly string[];
}

interface Warnings extends Problems {
  readonly warnings: readonly string[];
}

interface ReviewFirm extends Problems {
  readonly id: string;
  readonly name: string;
  readonly gstin: string;
  readonly state: string;
  /**
   * An amount in paise, as a bigint so that large turnovers stay exact. Null if the service sent
   * none, which differs from a turnover of 0n.
   */
  readonly turnoverMinor: bigint | null;
}

interface ReviewItem extends Warnings {
  readonly id: string;
  readonly name: string;
  readonly service: boolean;
  readonly hsn: string;
  readonly tax: string;
  readonly taxId: string | null;
  readonly taxName: string;
  /**
   * Passed on just as the service sent it, so a user of this field must handle both a string and a
   * number.
   */
  readonly rate: string | number;
  readonly unit: string;
  readonly manual: boolean;
}

interface ReviewParty extends Problems {
  readonly id: string;
  readonly name: string;
  readonly gstType: string;
  readonly gstin: string;
  readonly state: string;
}

interface ReviewInvoice extends Warnings {
  readonly id: string;
  readonly kind: string;
  readonly number: string;
  readonly partyName: string;
  /** Place of supply. */
  readonly pos: string;
}

/** The errors and warnings that the service found in the data of a GST return. */
export interface GstErrorReview {
  readonly counts: Readonly<Record<string, number>>;
  readonly turnoverBand: string | null;
  readonly turnoverErrors: readonly string[];
  readonly firms: readonly ReviewFirm[];
  readonly items: readonly ReviewItem[];
  readonly parties: readonly ReviewParty[];
  readonly invoices: readonly ReviewInvoice[];
}

/**
 * The review as it arrives. The types are derived from the app's own ones, so a field added there
 * is also expected here unless it is left out by name.
 */
interface WireReview {
  readonly counts: Readonly<Record<string, number>>;
  readonly turnover_band: string | null;
  readonly turnover_errors: readonly string[];
  /**
   * A string keeps every digit of a large turnover. A number is exact only up to 2^53 - 1.
   */
  readonly firms: readonly (Omit<ReviewFirm, 'turnoverMinor'> & { turnover_minor?: string | number | null })[];
  /**
   * The intersection makes the fields named in `Omit` optional and leaves the others required.
   * `toReview` has a default for each of the optional ones.
   */
  readonly items: readonly (Partial<ReviewItem> &
    Omit<ReviewItem, 'service' | 'taxId' | 'taxName' | 'unit' | 'manual'> & {
      tax_id?: string | null;
      tax_name?: string;
    })[];
  readonly parties: readonly (Omit<ReviewParty, 'gstType'> & { gst_type: string })[];
  readonly invoices: readonly (Omit<ReviewInvoice, 'partyName'> & { party_name: string })[];
}

/**
 * Lists and codes keep the order of the service. `BigInt` throws on text such as "12.5" and on
 * fractions, so one malformed turnover makes the whole call fail instead of showing a wrong
 * amount.
 */
const toReview = (wire: WireReview): GstErrorReview => ({
  counts: wire.counts,
  turnoverBand: wire.turnover_band,
  turnoverErrors: wire.turnover_errors,
  firms: wire.firms.map(({ id, name, gstin, state, turnover_minor, errors }) => ({
    id,
    name,
    gstin,
    state,
    turnoverMinor: turnover_minor == null ? null : BigInt(turnover_minor),
    errors,
  })),
  items: wire.items.map((item) => ({
    id: item.id,
    name: item.name,
    service: item.service ?? false,
    hsn: item.hsn,
    tax: item.tax,
    taxId: item.tax_id ?? null,
    taxName: item.tax_name ?? '',
    rate: item.rate,
    unit: item.unit ?? '',
    manual: item.manual ?? false,
    errors: item.errors,
    warnings: item.warnings,
  })),
  parties: wire.parties.map(({ id, name, gst_type, gstin, state, errors }) => ({
    id,
    name,
    gstType: gst_type,
    gstin,
    state,
    errors,
  })),
  invoices: wire.invoices.map(({ id, kind, number, party_name, pos, errors, warnings }) => ({
    id,
    kind,
    number,
    partyName: party_name,
    pos,
    errors,
    warnings,
  })),
});

interface ReviewRequest {
  readonly params: ReportParams;
  /**
   * Accepts items without a unit, or with a unit that GST returns don't know: they are reported as "others". Absent
   * means true.
   */
  readonly unitsAsOthers?: boolean;
  /** Treats a bill without a place of supply as a supply within the firm's own state. Absent means true. */
  readonly emptyStateIntra?: boolean;
}

export const gstReviewCalls = (client: ApiClient) => ({
  async reviewGstErrors(companyId: string, reportId: string, review: ReviewRequest) {
    // The defaults replace only undefined, so an explicit false reaches the service. Both switches
    // are sent in every request.
    const { params, unitsAsOthers = true, emptyStateIntra = true } = review;
    return toReview(
      await client.request({
        method: 'POST',
        path: apiPath`/v1/companies/${companyId}/reports/${reportId}/gst-errors`,
        body: { params, units_as_others: unitsAsOthers, empty_state_intra: emptyStateIntra },
      }),
    );
  },
});
