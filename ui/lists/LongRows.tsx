import { type ReactElement, useDeferredValue } from 'react';
import { View } from 'react-native';

/** More than any screen shows at once. */
const FIRST_ROWS = 20;

interface LongRowsProps<Row> {
  readonly rows: readonly Row[];
  /** Gives the row its key. */
  readonly renderRow: (row: Row, index: number) => ReactElement;
  /** As high as most rows are, with the gap between two of them. */
  readonly rowHeight: number;
  /** Something is to be found among them: no row may be missing. */
  readonly complete?: boolean;
}

/**
 * Rows that scroll with the form or page around them. To draw hundreds takes a cheap phone a second: so the first ones stand
 * before the others are drawn, which lets taps through. The place of those is kept, or what is below would jump.
 */
export function LongRows<Row>({ rows, renderRow, rowHeight, complete = false }: LongRowsProps<Row>) {
  const follows = useDeferredValue(true, false);
  const drawn = follows || complete ? rows : rows.slice(0, FIRST_ROWS);
  const missing = rows.length - drawn.length;
  return (
    <>
      {drawn.map(renderRow)}
      {missing > 0 && <View style={{ height: missing * rowHeight }} />}
    </>
  );
}
