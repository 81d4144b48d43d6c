import { memo } from 'react';
import { View } from 'react-native';
import type { ItemTransactionList, ListedItemTxn } from '@/features/items/detail/useItemTransactions';
import type { DocRowTarget } from '@/features/shared/documents/docRowTarget';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { itemTxnTarget } from '@/features/stock/itemTxnTarget';
import { ListRow } from '@/ui/lists/ListRow';
import { useRowEdge } from '@/ui/lists/useRowEdge';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { toneColors } from '@/ui/theme/tones';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { sameRowProps } from '../../shared/lists/sameRowProps';

export interface ItemTxnLineProps {
  readonly row: ListedItemTxn;
  readonly text: ItemTransactionList['text'];
  readonly first: boolean;
  readonly last: boolean;
  /** Null for a row that leads nowhere. */
  readonly path: string | null;
  readonly onMenu: (target: DocRowTarget) => void;
}

const lineStyles = themed(({ fontWeight }) => ({
  figures: { alignItems: 'flex-end' },
  qty: { fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
}));

function Line({ row, text, first, last, path, onMenu }: ItemTxnLineProps) {
  const styles = useStyles(lineStyles);
  const theme = useTheme();
  const navigate = useNavigate();
  const { type, number, party, date, qty, unit, price, status } = text(row);
  const target = itemTxnTarget(row);
  const figures = (
    <View style={styles.figures}>
      <Text style={styles.qty}>{`${qty} ${unit}`.trim()}</Text>
      {price !== null && <AmountText value={price} size="sm" tone="muted" />}
      {status && (
        <Text variant="caption" style={{ color: toneColors(theme, status.tone).fg }}>
          {status.text}
        </Text>
      )}
    </View>
  );
  return (
    <View style={useRowEdge(first, last)}>
      <ListRow
        title={type}
        titleLines={2}
        subtitle={[number, party, date].filter(Boolean).join(' · ')}
        subtitleLines={2}
        right={figures}
        onPress={path === null ? undefined : () => navigate(path)}
        onLongPress={target ? () => onMenu(target) : undefined}
      />
    </View>
  );
}

/** One row of an item's history. */
export const ItemTxnLine = memo(Line, sameRowProps);
