import { type JournalLine, sortedLines } from './journalLine';
import { post } from './journalPosting';
import type { StockMove } from './posting';
import { reversal } from './reversal';

/** The stock movements that undo the given ones, at most one for each item, godown and batch. */
function reverseStock(moves: readonly StockMove[]): StockMove[] {
  const nets = new Map<string, StockMove>();
  for (const move of moves) {
    const key = JSON.stringify([move.itemId, move.branchId, move.batchId ?? '']);
    const first = nets.get(key);
    nets.set(key, first ? { ...first, qtyDelta: first.qtyDelta.plus(move.qtyDelta) } : move);
  }
  return [...nets.values()]
    .filter(({ qtyDelta }) => !qtyDelta.isZero())
    .map((move) => ({ ...move, qtyDelta: move.qtyDelta.negated() }));
}

/** Whether both entries have the same lines, in any order. */
function equal(a: readonly JournalLine[], b: readonly JournalLine[]): boolean {
  const others = sortedLines(b);
  return a.length === b.length && sortedLines(a).every((line, index) => line.equals(others[index]));
}

export const Ledger = {
  post,
  sorted: sortedLines,
  reversal: (lines: readonly JournalLine[]) => reversal(lines),
  reverseStock,
  equal,
} as const;
