import { memo } from 'react';
import { Image, View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { ListedItem } from '@/features/items/hub/useItemsHub';
import { imageDataUri } from '@/features/items/pictures/pictureView';
import { stockStatus, stockStatusBadge } from '@/features/items/stockStatus';
import type { QtyFormat } from '@/features/items/useQtyFormat';
import { Touchable } from '@/ui/controls/Touchable';
import { useRowEdge } from '@/ui/lists/useRowEdge';
import { AmountText } from '@/ui/text/AmountText';
import { NameText } from '@/ui/text/NameText';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { sameRowProps } from '../../shared/lists/sameRowProps';

interface ItemRowProps {
  readonly row: ListedItem;
  readonly fmtQty: QtyFormat;
  readonly first: boolean;
  readonly last: boolean;
  readonly onPress: (id: string) => void;
  readonly onLongPress?: (item: ListedItem) => void;
}

const TILE = 40;

const rowStyles = themed(({ colors, fontSize, fontWeight, radius, space }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    minHeight: 72,
    paddingHorizontal: space[3],
    paddingVertical: space[2],
    backgroundColor: colors.surface,
  },
  pressed: { backgroundColor: colors.surfaceMuted },
  inactive: { opacity: 0.6 },
  tile: {
    width: TILE,
    height: TILE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.sm,
    backgroundColor: colors.surfaceMuted,
  },
  service: { backgroundColor: colors.infoSoft },
  initial: { color: colors.textMuted, fontWeight: fontWeight.semibold },
  texts: { flex: 1 },
  name: { fontSize: fontSize.body },
  figures: { alignItems: 'flex-end', gap: 2 },
  digits: { fontVariant: ['tabular-nums'] },
}));

function Tile({ row: { imageThumb, kind, name } }: Pick<ItemRowProps, 'row'>) {
  const styles = useStyles(rowStyles);
  const { colors } = useTheme();
  if (imageThumb) {
    return <Image aria-hidden source={{ uri: imageDataUri(imageThumb) }} resizeMode="contain" style={styles.tile} />;
  }
  return (
    <View aria-hidden style={[styles.tile, kind === 'service' && styles.service]}>
      {kind === 'service' ? (
        <Icon name="wrench" size={20} color={colors.info} />
      ) : (
        <Text style={styles.initial}>{Array.from(name.trim())[0]?.toUpperCase()}</Text>
      )}
    </View>
  );
}

function Stock({ row, fmtQty }: Pick<ItemRowProps, 'row' | 'fmtQty'>) {
  const styles = useStyles(rowStyles);
  const t = useT();
  const badge = stockStatusBadge(stockStatus(row));
  if (!badge) return row.kind === 'service' && <Text variant="caption">{t('itemService')}</Text>;
  const stock = `${fmtQty(row.stock, row.unitDecimals)} ${row.unitCode ?? ''}`.trim();
  if (badge.status !== 'ok') {
    return (
      <View>
        <StatusBadge tone={badge.tone} icon={badge.icon} label={stock} />
      </View>
    );
  }
  return (
    <Text variant="caption" style={styles.digits}>
      {stock}
    </Text>
  );
}

function Row({ row, fmtQty, first, last, onPress, onLongPress }: ItemRowProps) {
  const styles = useStyles(rowStyles);
  const t = useT();
  const edge = useRowEdge(first, last);
  const hsnSac = row.hsnSac && t(row.kind === 'service' ? 'items_sacN' : 'items_hsnN', { code: row.hsnSac });
  const caption = [row.sku, hsnSac, row.categoryName].filter(Boolean).join(' · ');
  return (
    <View style={edge}>
      <Touchable
        framed
        accessibilityRole="button"
        accessibilityLabel={row.name}
        onPress={() => onPress(row.id)}
        onLongPress={onLongPress && (() => onLongPress(row))}
        style={({ pressed }) => [styles.row, pressed && styles.pressed, !row.isActive && styles.inactive]}
      >
        <Tile row={row} />
        <View style={styles.texts}>
          <NameText variant="heading" style={styles.name}>
            {row.name}
          </NameText>
          {caption !== '' && (
            <Text variant="caption" numberOfLines={1}>
              {caption}
            </Text>
          )}
        </View>
        <View style={styles.figures}>
          <AmountText value={row.salePrice?.toFixed() ?? '0'} />
          <Stock row={row} fmtQty={fmtQty} />
        </View>
      </Touchable>
    </View>
  );
}

/** Renders a row again only if it has changed. Each time the list is read again, all its rows are new objects. */
export const ItemRow = memo(Row, sameRowProps);
