import { parseTaxComponent } from '@/data/documents/invoiceLine';
import { parseDocType } from '@/domain/documents/documentTypes';
import type { MasterPrice } from '@/domain/items/priceOnBill';
import { isJsonObject } from '@/domain/shared/isJsonObject';
import type { ReturningBill } from '../returns/returningBill';
import { blankLine, type EditorLine } from '../state/editorLine';
import { legacyPaidRows } from '../state/editorRules';
import { blankEditor, type EditorState } from '../state/editorState';
import { nextLineKey, reserveLineKey } from '../state/lineKey';
import { blankPaidRow } from '../state/paidRow';

type Stored = Record<string, unknown>;

const recordsIn = (value: unknown): Stored[] => (Array.isArray(value) ? value.filter(isJsonObject) : []);

const keyed = (stored: Stored) => ({
  ...stored,
  key: typeof stored.key === 'string' && stored.key ? stored.key : nextLineKey(),
});

/** Older drafts held what comes off each unit among the item's prices. */
function legacyUnitOff({ discountAuto, priceList }: Stored): Partial<EditorLine> {
  const { off, retail } = (isJsonObject(priceList) ? priceList : {}) as { off?: string; retail?: MasterPrice };
  return discountAuto && off && retail ? { unitOff: { price: off, inclusive: retail.inclusive } } : {};
}

function lineOf(stored: Stored): EditorLine {
  const line = blankLine({ ...legacyUnitOff(stored), ...keyed(stored) });
  if (!Array.isArray(stored.components)) return line;
  return { ...line, components: recordsIn(stored.components).map(parseTaxComponent) };
}

/** Drafts of older versions name the lines of the bill without their terms: those of the draft itself are the same. */
function returningOf(stored: Stored, lines: readonly Stored[]): ReturningBill {
  const billed = recordsIn(stored.lines).map((line) => {
    const own = lines.find(({ sourceLineId }) => sourceLineId === line.id);
    return { ...line, line: lineOf(isJsonObject(line.line) ? line.line : { ...own, ...line, key: '' }) };
  });
  const returning = { stored: null, known: null, ...stored } as unknown as ReturningBill;
  const charges = recordsIn(stored.charges).map(lineOf);
  const taken = isJsonObject(stored.stored) && { charges: recordsIn(stored.stored.charges).map(lineOf) };
  return {
    ...returning,
    lines: billed as unknown as ReturningBill['lines'],
    charges,
    billedCharges: stored.billedCharges ? recordsIn(stored.billedCharges).map(lineOf) : charges,
    stored: returning.stored && taken ? { ...returning.stored, ...taken } : null,
  };
}

function stateOf(draft: Stored): EditorState {
  const docType = parseDocType(String(draft.docType));
  const lines = recordsIn(draft.lines);
  const rows = recordsIn(draft.receivedRows);
  const quick = isJsonObject(draft.quick) ? draft.quick : {};
  for (const { key } of [...lines, ...rows, quick]) reserveLineKey(String(key));
  return {
    ...blankEditor({ docType, branchId: '', today: '', stateCode: '' }),
    // Older drafts do not tell: the goods of a party stay where they were supplied.
    ...(draft.partyId ? { partyState: String(draft.placeOfSupply) } : null),
    ...draft,
    lines: lines.map(lineOf),
    returning: isJsonObject(draft.returning) ? returningOf(draft.returning, lines) : null,
    quick: lineOf(quick),
    receivedRows: rows.length > 0 ? rows.map((row) => blankPaidRow(keyed(row))) : legacyPaidRows(draft),
    custom: isJsonObject(draft.custom) ? (draft.custom as EditorState['custom']) : {},
    billLinks: recordsIn(draft.billLinks).flatMap(({ invoiceId, amountMinor }) =>
      typeof invoiceId === 'string' && /^\d+$/.test(String(amountMinor))
        ? [{ invoiceId, amountMinor: String(amountMinor) }]
        : [],
    ),
  };
}

/** Reads back what `snapshotEditor` wrote, also in an earlier run or version. Null for anything else. */
export function restoreEditor(text: string): EditorState | null {
  try {
    const draft: unknown = JSON.parse(text);
    return isJsonObject(draft) && Array.isArray(draft.lines) ? stateOf(draft) : null;
  } catch {
    return null;
  }
}
