import { View } from 'react-native';
import { formatIndian } from '@/domain/money/indianFormat';
import type { DashboardStat } from '@/features/home/dashboardStats';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Card } from '@/ui/page/Card';
import { StatCard } from '@/ui/page/StatCard';
import { figureRoom } from '@/ui/text/figureRoom';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

const gridStyles = themed(({ space }) => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: space[3] },
  place: { flexGrow: 1, flexShrink: 1 },
  waiting: { height: 132 },
}));

const basisOf = { 1: '100%', 2: '48%', 4: '23%' } as const;

export function StatGrid({
  stats,
  columns,
}: {
  readonly stats: readonly DashboardStat[];
  readonly columns: 1 | 2 | 4;
}) {
  const styles = useStyles(gridStyles);
  const navigate = useNavigate();
  const { space } = useTheme();
  const open = (href: string, prepare?: () => void) => () => {
    prepare?.();
    navigate(href);
  };
  return (
    <View style={styles.grid}>
      {stats.map(({ id, value, href, prepare, ...stat }) => (
        <View
          key={id}
          style={[
            styles.place,
            { flexBasis: basisOf[columns], minWidth: figureRoom(formatIndian(value ?? '0'), 2 * space[4] + 2) },
          ]}
        >
          {value === undefined ? (
            <Card style={styles.waiting} />
          ) : (
            <StatCard {...stat} value={value} onPress={href === undefined ? undefined : open(href, prepare)} />
          )}
        </View>
      ))}
    </View>
  );
}
