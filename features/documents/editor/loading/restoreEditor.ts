import { parseTaxComponent } from '@/data/documents/invoiceLine';
import { parseDocType } from '@/domain/documents/documentTypes';
import { isJsonObject } from '@/domain/shared/isJsonObject';
import { blankLine } from '../state/editorLine';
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

function stateOf(draft: Stored): EditorState {
  const docType = parseDocType(String(draft.docType));
  const rows = recordsIn(draft.receivedRows);
  return {
    ...blankEditor({ docType, branchId: '', today: '', stateCode: '' }),
    ...draft,
    lines: recordsIn(draft.lines).map((line) => blankLine(keyed(line))),
    quick: blankLine(keyed(isJsonObject(draft.quick) ? draft.quick : {})),
    receivedRows: rows.length > 0 ? rows.map((row) => blankPaidRow(keyed(row))) : legacyPaidRows(draft),
    custom: isJsonObject(draft.custom) ? (draft.custom as EditorState['custom']) : {},
    billLinks: recordsIn(draft.billLinks).flatMap(({ invoiceId, amountMinor }) =>
      typeof invoiceId === 'string' && /^\d+$/.test(String(amountMinor))
        ? [{ invoiceId, amountMinor: String(amountMinor) }]
        : [],
    ),
  };
}

/**
 * Called by `JSON.parse` for each value. Converts the rates of a tax to decimals, and makes sure that no new line gets
 * a key of the draft.
 */
function revived(name: string, value: unknown): unknown {
  if (name === 'key') reserveLineKey(String(value));
  return name === 'components' && value ? recordsIn(value).map(parseTaxComponent) : value;
}

/** Reads a draft that `snapshotEditor` wrote, perhaps in an earlier run of the app. Returns null for any other text. */
export function restoreEditor(text: string): EditorState | null {
  try {
    const draft: unknown = JSON.parse(text, revived);
    return isJsonObject(draft) && Array.isArray(draft.lines) ? stateOf(draft) : null;
  } catch {
    return null;
  }
}
