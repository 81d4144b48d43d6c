import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import type { DashboardModel } from '@/features/home/useDashboard';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { ListRow } from '@/ui/lists/ListRow';
import { Note } from '@/ui/text/Note';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RowCard } from '../shared/lists/RowCard';

const cardStyles = themed(({ colors, space }) => ({
  band: { gap: space[2], paddingHorizontal: space[4], paddingVertical: space[3], backgroundColor: colors.surface },
  line: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  title: { flex: 1 },
  blank: { height: 64, backgroundColor: colors.surface },
  stock: { color: colors.warning, fontVariant: ['tabular-nums'] },
}));

const withUnit = (text: string, unit: string | null) => (unit ? `${text} ${unit}` : text);

/** Items with low stock, those with the least stock first. */
export function LowStockCard({ rows, total, more, isLoading, error }: DashboardModel['lowStock']) {
  const styles = useStyles(cardStyles);
  const { colors } = useTheme();
  const t = useT();
  const navigate = useNavigate();
  const failed = Boolean(error);
  return (
    <RowCard>
      <View style={[styles.band, styles.line]}>
        <Icon name="boxes" size={20} color={colors.warning} />
        <Text variant="heading" accessibilityRole="header" aria-level={2} style={styles.title}>
          {t('lowStockAlert')}
        </Text>
        {total > 0 && <StatusBadge tone="warning" label={`${total}`} />}
      </View>
      {isLoading && rows.length === 0 && !failed && <View style={styles.blank} />}
      {(failed || (!isLoading && rows.length === 0)) && (
        <View style={styles.band}>
          <Note icon={failed ? 'alert' : 'check'} tone={failed ? 'danger' : 'success'}>
            {t(failed ? 'err_localDb' : 'dash_lowStockEmpty')}
          </Note>
        </View>
      )}
      {rows.map(({ id, name, stock, minStock, unit, href }) => (
        <ListRow
          key={id}
          title={name}
          subtitle={withUnit(t('dash_minStock', { qty: minStock }), unit)}
          right={
            <View style={styles.line}>
              <Text variant="label" style={styles.stock}>
                {withUnit(stock, unit)}
              </Text>
              <Icon name="chevron-right" size={20} />
            </View>
          }
          onPress={() => navigate(href)}
        />
      ))}
      <View style={styles.band}>
        {more > 0 && rows.length > 0 && <Text variant="caption">{t('dash_lowStockMore', { count: more })}</Text>}
        <Button variant="soft" label={t('dash_viewAllItems')} onPress={() => navigate(paths.items)} />
      </View>
    </RowCard>
  );
}
