import { Decimal } from '@/domain/money/decimal';
import type { EditorState } from './editorState';
import { isWipedCharge } from './lineNumbers';

/** Fields that a comparison ignores, since they are not part of the document, e.g. keys and stock hints. */
const ignoredFields: readonly string[] = [
  'key',
  'stockHint',
  'stockUnit',
  'itemUnits',
  'minStockHint',
  'typedQty',
  'typedDue',
  'before',
  'remembered',
];

export function isSameContent(one: unknown, other: unknown): boolean {
  if (one === other) return true;
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return false;
  if (Decimal.isDecimal(one)) return Decimal.isDecimal(other) && one.eq(other);
  if (Array.isArray(one)) {
    return (
      Array.isArray(other) && one.length === other.length && one.every((each, at) => isSameContent(each, other[at]))
    );
  }
  const names = new Set([...Object.keys(one), ...Object.keys(other)]);
  return [...names].every(
    (name) => ignoredFields.includes(name) || isSameContent(Reflect.get(one, name), Reflect.get(other, name)),
  );
}

const withoutWiped = (state: EditorState): EditorState =>
  state.lines.some(isWipedCharge) ? { ...state, lines: state.lines.filter((line) => !isWipedCharge(line)) } : state;

/**
 * Whether two states describe the same document. Objects that both share are not searched, so this is fast enough for
 * every key press.
 */
export const sameEditor = (one: EditorState, other: EditorState): boolean =>
  isSameContent(withoutWiped(one), withoutWiped(other));
