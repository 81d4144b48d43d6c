/*
 * Draws one saved transfer in a list: the way it went, its date, items and total quantity. The row
 * object is handed back to the list's press handlers, so the list can share the same two functions
 * among its rows.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { transferWay } from '@/features/stock/transfers/transferWay';
import type { StockTransferListRow } from '@/features/stock/transfers/useStockTransfers';
import { ListRow } from '@/ui/lists/ListRow';
import { useRowEdge } from '@/ui/lists/useRowEdge';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { sameRowProps } from '../../shared/lists/sameRowProps';

interface TransferRowProps {
  readonly row: StockTransferListRow;
  readonly first: boolean;
  readonly last: boolean;
  readonly onPress: (row: StockTransferListRow) => void;
  readonly onLongPress: (row: StockTransferListRow) => void;
}

const rowStyles = themed(({ fontWeight }) => ({
  qty: { fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
}));

/**
 * `useRowEdge` is a hook although it is called inside the JSX, so no early return may be placed
 * before it.
 */
function Row({ row, first, last, onPress, onLongPress }: TransferRowProps) {
  const styles = useStyles(rowStyles);
  return (
    <View style={useRowEdge(first, last)}>
      <ListRow
        title={transferWay(row)}
        // On a phone, a single line could be cut off before the arrow between the two godowns.
        titleLines={2}
        subtitle={`${dmyDate(row.date)} · ${row.items}`}
        left={<Icon name="repeat" size={20} />}
        right={<Text style={styles.qty}>{row.totalQty}</Text>}
        onPress={() => onPress(row)}
        onLongPress={() => onLongPress(row)}
      />
    </View>
  );
}

/**
 * `sameRowProps` replaces React's own comparison: when it returns true, new props are ignored and
 * the old output stays. A prop added to the row must be one that it takes into account.
 */
export const TransferRow = memo(Row, sameRowProps);
