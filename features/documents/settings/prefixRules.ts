import type { PlainMessageId } from '@/core/messages/useT';
import type { DocPrefixRow } from '@/data/documents/docPrefixes';
import { BillNumbers } from '@/domain/numbering/billNumber';
import type { PrefixSuggestion } from '@/domain/numbering/numberPrefix';

export const PREFIX_MAX = BillNumbers.maxPrefixLength;

export const PREFIX_TYPES = [
  { docType: 'sale', labelId: 'prefixType_sale' },
  { docType: 'credit_note', labelId: 'prefixType_creditNote' },
  { docType: 'sale_order', labelId: 'prefixType_saleOrder' },
  { docType: 'purchase_order', labelId: 'prefixType_purchaseOrder' },
  { docType: 'estimate', labelId: 'prefixType_estimate' },
  { docType: 'proforma', labelId: 'prefixType_proforma' },
  { docType: 'challan', labelId: 'prefixType_challan' },
  { docType: 'payment_in', labelId: 'prefixType_paymentIn' },
] as const;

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
  /** Empty when the numbers stand alone. */
  readonly selected: string;
  /** Only for a type that has no prefix yet. */
  readonly suggestions: readonly PrefixSuggestion[];
}

interface FirmPrefixes {
  readonly firmId: string;
  readonly firmName: string;
  readonly fy: string;
  /** Of all firms. */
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
