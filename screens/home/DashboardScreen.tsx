import { Redirect } from 'expo-router';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useHomeCards } from '@/core/products/contributions';
import { useDashboard } from '@/features/home/useDashboard';
import { useSaleSettings } from '@/features/shared/documents/saleSettings';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { useShell } from '@/features/shell/useShell';
import { useBranchesMovedHint } from '@/features/stock/godowns/useBranchesMovedHint';
import { BigAction } from '@/ui/controls/BigAction';
import { Button } from '@/ui/controls/Button';
import { ListRow } from '@/ui/lists/ListRow';
import { Card } from '@/ui/page/Card';
import { CompanyHeader } from '@/ui/page/CompanyHeader';
import { Page } from '@/ui/page/Page';
import { PageBody } from '@/ui/page/PageBody';
import { Note } from '@/ui/text/Note';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RowCard } from '../shared/lists/RowCard';
import { HealthLine } from './HealthLine';
import { LowStockCard } from './LowStockCard';
import { StatGrid } from './StatGrid';

const homeStyles = themed(({ space }) => ({
  group: { gap: space[2] },
  line: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  rest: { flex: 1 },
  health: { paddingBottom: space[1] },
}));

function BranchesMovedHint() {
  const styles = useStyles(homeStyles);
  const t = useT();
  const { godowns } = useSaleSettings();
  const { show, dismiss } = useBranchesMovedHint();
  // Also hides the hint if godowns are turned off: it says where Parties and Godowns are in the app now, but the user
  // would find no Godowns there.
  if (!show || !godowns) return null;
  return (
    <View accessibilityRole="alert" style={styles.line}>
      <View style={styles.rest}>
        <Note icon="info" tone="info">
          {t('hint_branchesMoved')}
        </Note>
      </View>
      <Button variant="ghost" icon="x" accessibilityLabel={t('close')} onPress={dismiss} />
    </View>
  );
}

export function DashboardBody() {
  const styles = useStyles(homeStyles);
  const t = useT();
  const navigate = useNavigate();
  const { greeting, today, stats, statColumns, actions, lowStock, health, links, reads } = useDashboard();
  const cards = useHomeCards();
  return (
    <Page header={<CompanyHeader title={greeting} />}>
      <PageBody>
        <Text variant="muted">{today}</Text>
        <BranchesMovedHint />
        <StatGrid stats={stats} columns={statColumns} />
        {Boolean(reads.error) && <Button variant="secondary" icon="refresh" label={t('retry')} onPress={reads.retry} />}
        <View style={styles.group}>
          {actions.map(({ id, label, description, icon, tone, disabled, href }) => (
            <BigAction
              key={id}
              {...{ label, description, icon, tone, disabled }}
              onPress={() => href && navigate(href)}
            />
          ))}
        </View>
        {lowStock.shown && <LowStockCard {...lowStock} />}
        <Card style={styles.health}>
          <Text variant="heading" accessibilityRole="header" aria-level={2}>
            {t('systemHealth')}
          </Text>
          {health.map((line, index) => (
            <HealthLine key={line.id} h={line} first={index === 0} />
          ))}
        </Card>
        <View style={styles.group}>
          <Text variant="label" accessibilityRole="header" aria-level={2}>
            {t('dash_goTo')}
          </Text>
          <RowCard>
            {links.map(({ id, label, icon, href, badge }) => (
              <ListRow
                key={id}
                title={label}
                left={<Icon name={icon} />}
                right={
                  <View style={styles.line}>
                    {badge !== undefined && <StatusBadge tone="danger" label={`${badge}`} />}
                    <Icon name="chevron-right" size={20} />
                  </View>
                }
                onPress={() => navigate(href)}
              />
            ))}
          </RowCard>
        </View>
        {cards.map(({ id, native: ProductCard }) => (
          <ProductCard key={id} />
        ))}
      </PageBody>
    </Page>
  );
}

/** The start page. Users who may not see the dashboard are redirected to the items. */
export function DashboardScreen() {
  const { home } = useShell();
  return home === paths.dashboard ? <DashboardBody /> : <Redirect href={home} />;
}
