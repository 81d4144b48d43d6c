import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { Decimal } from '@/domain/money/decimal';
import { formatIndian } from '@/domain/money/indianFormat';
import type { ItemDetail } from '@/features/items/detail/useItemDetail';
import type { ListedItem } from '@/features/items/hub/useItemsHub';
import { stockStatusBadge } from '@/features/items/stockStatus';
import { nonZero } from '@/features/shared/values/parseAmount';
import { Card } from '@/ui/page/Card';
import { Wrap } from '@/ui/page/Wrap';
import { AmountText } from '@/ui/text/AmountText';
import { FitText } from '@/ui/text/FitText';
import { figureRoom } from '@/ui/text/figureRoom';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

export interface ItemDetailPartProps {
  readonly detail: ItemDetail;
  readonly item: ListedItem;
}

const tileStyles = themed(({ colors, fontSize, fontWeight, space }) => ({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: space[3] },
  tile: { flexGrow: 1, flexBasis: 140, gap: space[1] },
  label: { color: colors.textMuted },
  qty: { fontSize: fontSize.xl, fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
  low: { color: colors.warning },
  out: { color: colors.danger },
}));

interface TileProps {
  readonly label: string;
  readonly caption?: string;
  /** The tile is made wide enough to show this text on one line. */
  readonly figure?: string;
  readonly children?: ReactNode;
}

function Tile({ label, caption, figure = '', children }: TileProps) {
  const styles = useStyles(tileStyles);
  const { space } = useTheme();
  return (
    <Card style={[styles.tile, { minWidth: figureRoom(figure, 2 * space[4]) }]}>
      <Text variant="label" style={styles.label}>
        {label}
      </Text>
      {children}
      {caption && <Text variant="caption">{caption}</Text>}
    </Card>
  );
}

/** The most important figures of an item: its prices and stock. */
export function ItemTiles({ detail, item }: ItemDetailPartProps) {
  const styles = useStyles(tileStyles);
  const t = useT();
  const { keepsStock, tracksStock, stockValue, reserved } = detail;
  const rate = nonZero(item.gstRate)?.toFixed();
  const tax = rate ? t(item.priceInclusive ? 'items_inclGst' : 'items_plusGst', { rate }) : t('items_noGst');
  const cost = detail.showCost && nonZero(item.purchasePrice);
  const lacksCost = !item.stock.isZero() && stockValue?.isZero();
  const alarm = detail.status === 'low' || detail.status === 'out' ? detail.status : undefined;
  const badge = alarm && stockStatusBadge(alarm);
  const quantity = (qty: Decimal, tone?: 'low' | 'out') => (
    <FitText style={[styles.qty, tone && styles[tone]]}>{detail.withUnit(qty)}</FitText>
  );
  return (
    <View style={styles.tiles}>
      <Tile label={t('salePrice')} caption={tax} figure={formatIndian(item.salePrice?.toFixed() ?? '0')}>
        <AmountText value={item.salePrice?.toFixed() ?? '0'} size="lg" />
      </Tile>
      {cost && (
        <Tile label={t('purchasePrice')}>
          <AmountText value={cost.toFixed()} size="lg" />
        </Tile>
      )}
      {tracksStock && (
        <Tile label={t('items_stockQty')}>
          {quantity(item.stock, alarm)}
          {badge && (
            <Wrap>
              <StatusBadge tone={badge.tone} icon={badge.icon} label={t(badge.label)} />
            </Wrap>
          )}
        </Tile>
      )}
      {!tracksStock && keepsStock && (
        <Tile label={t('stock')} caption={t(detail.isService ? 'items_serviceNoStock' : 'items_stockNotTracked')}>
          <Text style={styles.qty}>—</Text>
        </Tile>
      )}
      {tracksStock && detail.showCost && (
        <Tile
          label={t('items_stockValue')}
          caption={t(lacksCost ? 'items_withoutCost' : 'items_stockValueHint')}
          figure={formatIndian(stockValue?.toFixed() ?? '0')}
        >
          <AmountText value={stockValue?.toFixed() ?? null} size="lg" />
        </Tile>
      )}
      {reserved && (
        <>
          <Tile label={t('items_available')}>{quantity(reserved.available)}</Tile>
          <Tile label={t('items_reserved')}>{quantity(reserved.qty, 'low')}</Tile>
        </>
      )}
    </View>
  );
}
