import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { type ReportCard, type ReportCardGroup, useReportsHome } from '@/features/reports/home/useReportsHome';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { AssistantLaunchButton } from '@/ui/controls/AssistantLaunch';
import { Touchable } from '@/ui/controls/Touchable';
import { SearchField } from '@/ui/fields/SearchField';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Page } from '@/ui/page/Page';
import { PageBody } from '@/ui/page/PageBody';
import { PageHeader } from '@/ui/page/PageHeader';
import { Loading } from '@/ui/page/PageStates';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RowCard } from '../shared/lists/RowCard';

interface CardActions {
  readonly open: (id: string) => void;
  readonly toggleFavourite: (id: string) => void;
}

const homeStyles = themed(({ colors, fontSize, space, target }) => ({
  block: { gap: space[2] },
  label: { color: colors.textMuted },
  row: { flexDirection: 'row', backgroundColor: colors.surface },
  report: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    minHeight: 64,
    paddingLeft: space[4],
    paddingVertical: space[2],
  },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: fontSize.body },
  star: { width: target.primary, alignItems: 'center', justifyContent: 'center' },
  pressed: { backgroundColor: colors.surfaceMuted },
}));

function ReportLine({ card, open, toggleFavourite }: CardActions & { readonly card: ReportCard }) {
  const styles = useStyles(homeStyles);
  const { colors } = useTheme();
  const t = useT();
  const { id, title, favourite } = card;
  return (
    <View style={styles.row}>
      <Touchable
        framed
        accessibilityRole="button"
        accessibilityLabel={t(title)}
        onPress={() => open(id)}
        style={({ pressed }) => [styles.report, pressed && styles.pressed]}
      >
        <Icon name="chart" size={20} color={colors.primary} />
        <View style={styles.texts}>
          <Text variant="heading" style={styles.title}>
            {t(title)}
          </Text>
          <Text variant="caption" numberOfLines={2}>
            {t(card.description)}
          </Text>
          {card.ownOnly && <StatusBadge tone="info" icon="user" label={t('reports_ownOnly')} />}
        </View>
      </Touchable>
      <Touchable
        framed
        accessibilityRole="button"
        accessibilityLabel={t(favourite ? 'reports_unfavourite' : 'reports_favourite')}
        accessibilityState={{ selected: favourite }}
        onPress={() => toggleFavourite(id)}
        style={({ pressed }) => [styles.star, pressed && styles.pressed]}
      >
        <Icon
          name="star"
          size={20}
          strokeWidth={favourite ? 3 : 1.75}
          color={favourite ? colors.warning : colors.textSubtle}
        />
      </Touchable>
    </View>
  );
}

function Block({ group, ...actions }: CardActions & { readonly group: ReportCardGroup }) {
  const styles = useStyles(homeStyles);
  const t = useT();
  return (
    <View style={styles.block}>
      <Text variant="label" accessibilityRole="header" aria-level={2} style={styles.label}>
        {t(group.label)}
      </Text>
      <RowCard>
        {group.reports.map((card) => (
          <ReportLine key={card.id} card={card} {...actions} />
        ))}
      </RowCard>
    </View>
  );
}

export function ReportsScreen() {
  const t = useT();
  const home = useReportsHome({ navigate: useNavigate() });
  const header = (
    <>
      <PageHeader title={t('reports')} onBack={useGoBack()} actions={<AssistantLaunchButton />} />
      <SearchField value={home.search} onChangeText={home.setSearch} placeholder={t('reports_search')} />
    </>
  );

  function body() {
    if (home.isLoading) return <Loading />;
    if (home.isEmpty) return <EmptyState icon="chart" title={t('reports_none')} body={t('reports_noneBody')} />;
    if (home.noMatches) return <Text variant="muted">{t('reports_noMatches')}</Text>;
    const favourites: ReportCardGroup = { id: 'favourites', label: 'reports_favourites', reports: home.favourites };
    return (home.favourites.length > 0 ? [favourites, ...home.groups] : home.groups).map((group) => (
      <Block key={group.id} group={group} open={home.open} toggleFavourite={home.toggleFavourite} />
    ));
  }

  return (
    <Page header={header}>
      <PageBody>{body()}</PageBody>
    </Page>
  );
}
