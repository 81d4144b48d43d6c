import { Redirect, useRouter } from 'expo-router';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useRejectedCount } from '@/core/sync/syncIndicator';
import { useGreeting } from '@/features/home/greeting';
import { useShell } from '@/features/shell/useShell';
import { ListRow } from '@/ui/lists/ListRow';
import { CompanyHeader } from '@/ui/page/CompanyHeader';
import { Screen } from '@/ui/page/Screen';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RowCard } from '../shared/lists/RowCard';

const homeStyles = themed(({ space }) => ({
  links: { gap: space[2] },
  end: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
}));

function DashboardBody() {
  const styles = useStyles(homeStyles);
  const t = useT();
  const router = useRouter();
  const { greeting, today } = useGreeting();
  const rejected = useRejectedCount();
  return (
    <Screen top={<CompanyHeader title={greeting} />}>
      <Text variant="muted">{today}</Text>
      <View style={styles.links}>
        <Text variant="label" accessibilityRole="header" aria-level={2}>
          {t('dash_goTo')}
        </Text>
        <RowCard>
          <ListRow
            title={t('rejections')}
            subtitleLines={2}
            subtitle={t(rejected > 0 ? 'dash_rejectionsSome' : 'dash_rejectionsNone')}
            left={<Icon name="inbox" />}
            right={
              <View style={styles.end}>
                {rejected > 0 && <StatusBadge tone="danger" label={String(rejected)} />}
                <Icon name="chevron-right" size={20} />
              </View>
            }
            onPress={() => router.push(paths.rejections)}
          />
          <ListRow
            title={t('switchCompany')}
            left={<Icon name="building" />}
            right={<Icon name="chevron-right" size={20} />}
            onPress={() => router.push(paths.companies)}
          />
        </RowCard>
      </View>
    </Screen>
  );
}

/** Home. Whoever has nothing to do there goes on to where they have. */
export function DashboardScreen() {
  const { home } = useShell();
  return home === paths.dashboard ? <DashboardBody /> : <Redirect href={home} />;
}
