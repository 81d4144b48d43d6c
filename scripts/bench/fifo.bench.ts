import { toDecimal } from '@/domain/money/decimal';
import { Fifo, type FifoEvent } from '@/domain/stock/fifo';
import { measure } from './measure';

const kinds = ['purchase', 'sale', 'sale', 'purchase', 'credit_note', 'purchase', 'debit_note', 'adjustment'];

/**
 * Events of one busy item: purchases, sales, returns in both directions and stock adjustments. At times more is sold
 * than there is in stock.
 */
function eventsOf(count: number): FifoEvent[] {
  return Array.from({ length: count }, (_, index) => {
    const kind = kinds[index % kinds.length] ?? '';
    return {
      id: `line-${index}`,
      docId: `doc-${index}`,
      refDocId: kind === 'credit_note' ? `doc-${index - 2}` : kind === 'debit_note' ? `doc-${index - 1}` : '',
      kind,
      itemId: 'item',
      date: new Date(Date.UTC(2020, 0, 1 + Math.floor(index / 60))).toISOString().slice(0, 10),
      time: `10:${String(index % 60).padStart(2, '0')}:00`,
      seq: index,
      qty: toDecimal(kind === 'adjustment' ? '-1' : `${1 + (index % 7)}.5`),
      value: toDecimal(`${100 + (index % 91)}.25`),
    };
  });
}

/**
 * The reference for the FIFO benchmark: a division, a multiplication and a few additions for each event, without the
 * layers.
 */
function bareDecimals(events: readonly FifoEvent[]) {
  let total = toDecimal('0');
  for (const { qty, value } of events) {
    const unit = value.div(qty).toDecimalPlaces(10);
    total = total.plus(unit.times(qty)).minus(qty).plus(qty);
  }
  return total;
}

for (const count of [10_000, 100_000]) {
  const events = eventsOf(count);
  const { workMs } = await measure(
    `fifo, ${count} events of one item`,
    () => Fifo.run(events, new Map(), ['2021-03-31', '2022-03-31', '2099-12-31']),
    () => bareDecimals(events),
    { runs: 7, warmUp: 2 },
  );
  console.log(`  ${((workMs * 1000) / count).toFixed(2)} µs an event`);
}
