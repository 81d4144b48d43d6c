import { memo } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { itemTxnTarget } from '@/features/items/detail/itemTxnText';
import type { ItemTransactionList, ListedItemTxn } from '@/features/items/detail/useItemTransactions';
import type { DocRowTarget } from '@/features/shared/documents/docRowTarget';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { toneColors } from '@/ui/theme/tones';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RowFrame } from '../../shared/lists/RowFrame';
import { sameRowProps } from '../../shared/lists/sameRowProps';

interface ItemTxnLineProps {
  readonly row: ListedItemTxn;
  readonly text: ItemTransactionList['text'];
  readonly first: boolean;
  readonly last: boolean;
  /** Null if the row can't be opened. */
  readonly path: string | null;
  readonly onMenu: (target: DocRowTarget) => void;
}

const lineStyles = themed(({ fontSize, fontWeight, target }) => ({
  texts: { flex: 1 },
  type: { fontSize: fontSize.body },
  // Takes the place of the menu button, so that the figures of all rows are aligned.
  noMenu: { width: target.min },
  figures: { alignItems: 'flex-end' },
  qty: { fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
}));

function Line({ row, text, first, last, path, onMenu }: ItemTxnLineProps) {
  const styles = useStyles(lineStyles);
  const theme = useTheme();
  const t = useT();
  const navigate = useNavigate();
  const { type, number, party, date, qty, unit, free, price, pricePlaces, status } = text(row);
  const target = itemTxnTarget(row);
  const menu = target ? () => onMenu(target) : undefined;
  const figures = (
    <View style={styles.figures}>
      <Text style={styles.qty}>{[qty, unit, free].filter(Boolean).join(' ')}</Text>
      {price !== null && <AmountText value={price} fractionDigits={pricePlaces} size="sm" tone="muted" />}
      {status && (
        <Text variant="caption" style={{ color: toneColors(theme, status.tone).fg }}>
          {status.text}
        </Text>
      )}
    </View>
  );
  return (
    <RowFrame
      first={first}
      last={last}
      onPress={path === null ? undefined : () => navigate(path)}
      onLongPress={menu}
      buttons={
        menu ? (
          <Button variant="ghost" icon="more" accessibilityLabel={t('more')} onPress={menu} />
        ) : (
          <View style={styles.noMenu} />
        )
      }
    >
      <View style={styles.texts}>
        <Text variant="heading" numberOfLines={2} style={styles.type}>
          {type}
        </Text>
        <Text variant="caption" numberOfLines={3}>
          {[number, party, date].filter(Boolean).join(' · ')}
        </Text>
      </View>
      {figures}
    </RowFrame>
  );
}

export const ItemTxnLine = memo(Line, sameRowProps);
