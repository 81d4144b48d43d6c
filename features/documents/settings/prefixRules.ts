import type { PlainMessageId } from '@/core/messages/useT';
import type { DocPrefixRow } from '@/data/documents/docPrefixes';
import type { DocType } from '@/domain/documents/documentTypes';
import { BillNumbers } from '@/domain/numbering/billNumber';
import type { PrefixSuggestion } from '@/domain/numbering/numberPrefix';

export const PREFIX_MAX = BillNumbers.maxPrefixLength;

/**
 * The types whose numbers can have a prefix, with their labels, in the order of the settings. Null for types without a
 * prefix, e.g. purchases, which are identified by the supplier's number.
 */
const prefixLabels: Readonly<Record<DocType | 'payment_in', PlainMessageId | null>> = {
  sale: 'prefixType_sale',
  credit_note: 'prefixType_creditNote',
  sale_order: 'prefixType_saleOrder',
  purchase_order: 'prefixType_purchaseOrder',
  estimate: 'prefixType_estimate',
  proforma: 'prefixType_proforma',
  challan: 'prefixType_challan',
  payment_in: 'prefixType_paymentIn',
  purchase: null,
  debit_note: null,
  expense: null,
};

export const PREFIX_TYPES = Object.entries(prefixLabels).flatMap(([docType, labelId]) =>
  labelId ? [{ docType, labelId }] : [],
);

export const SUGGESTION_HINT: Readonly<Record<PrefixSuggestion['kind'], PlainMessageId>> = {
  most_used: 'prefixHint_mostUsed',
  fy: 'prefixHint_fy',
  fy_short: 'prefixHint_fy',
  code: 'prefixHint_code',
  initials: 'prefixHint_initials',
};

export interface PrefixTypeRow {
  readonly docType: string;
  readonly labelId: PlainMessageId;
  readonly prefixes: readonly DocPrefixRow[];
  /** Empty if the numbers have no prefix. */
  readonly selected: string;
  /** Empty if the type already has a prefix. */
  readonly suggestions: readonly PrefixSuggestion[];
}

interface FirmPrefixes {
  readonly firmId: string;
  readonly firmName: string;
  readonly fy: string;
  /** The prefixes of all firms. */
  readonly rows: readonly DocPrefixRow[];
}

export function prefixTypeRows({ firmId, firmName, fy, rows }: FirmPrefixes): PrefixTypeRow[] {
  const own = rows.filter((row) => row.firmId === firmId);
  const inUse = own.filter((row) => row.selected).map((row) => row.prefix);
  return PREFIX_TYPES.map(({ docType, labelId }) => {
    const prefixes = own.filter((row) => row.docType === docType);
    const selected = prefixes.find((row) => row.selected)?.prefix ?? '';
    const suggestions = prefixes.length > 0 ? [] : BillNumbers.prefixSuggestions(inUse, fy, docType, firmName);
    return { docType, labelId, prefixes, selected, suggestions };
  });
}

export function newPrefixProblem(typed: string, existing: readonly string[]): PlainMessageId | null {
  const prefix = typed.trim();
  if (!prefix) return 'prefix_err_required';
  if (!/^[A-Za-z0-9/-]+$/.test(prefix)) return 'prefix_err_chars';
  if (prefix.length > PREFIX_MAX) return 'prefix_err_long';
  return existing.includes(prefix) ? 'prefix_err_taken' : null;
}
