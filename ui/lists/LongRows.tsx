import { type ReactElement, useDeferredValue } from 'react';
import { View } from 'react-native';

/** Number of rows in the first render: more than a phone shows at once. */
const FIRST_ROWS = 20;

interface LongRowsProps<Row> {
  readonly rows: readonly Row[];
  /** Must set the row's `key`. */
  readonly renderRow: (row: Row, index: number) => ReactElement;
  /** The usual height of a row, including the gap to the next. */
  readonly rowHeight: number;
  /** Draws all rows at once, e.g. because "Save" must scroll to an error in any of them. */
  readonly complete?: boolean;
}

/**
 * Draws a long list inside a scrolling page: the first rows at once, and the others right after. Otherwise a slow phone
 * would not respond to taps for a second.
 */
export function LongRows<Row>({ rows, renderRow, rowHeight, complete = false }: LongRowsProps<Row>) {
  const drawsAll = useDeferredValue(true, false);
  const drawn = drawsAll || complete ? rows : rows.slice(0, FIRST_ROWS);
  const missing = rows.length - drawn.length;
  return (
    <>
      {drawn.map(renderRow)}
      {missing > 0 && <View style={{ height: missing * rowHeight }} />}
    </>
  );
}
