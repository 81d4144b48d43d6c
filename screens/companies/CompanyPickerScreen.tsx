import { useRouter } from 'expo-router';
import { View } from 'react-native';
import type { Membership } from '@/core/api/records';
import { useCompanyPicker } from '@/core/forms/companyPicker';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { roleLabel } from '@/core/team/teamLabels';
import { Button } from '@/ui/controls/Button';
import { EmptyState } from '@/ui/lists/EmptyState';
import { ListRow } from '@/ui/lists/ListRow';
import { Card } from '@/ui/page/Card';
import { Screen } from '@/ui/page/Screen';
import { Note } from '@/ui/text/Note';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { useStartAt } from '../root/useStartAt';
import { RowCard } from '../shared/lists/RowCard';

const pickerStyles = themed(({ colors, fontSize, fontWeight, radius, space }) => ({
  // Moves the button's invisible padding past the page's right edge, so that the button's label lines up with the edge.
  top: { flexDirection: 'row', justifyContent: 'flex-end', marginRight: -space[4] },
  tile: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md,
    backgroundColor: colors.primarySoft,
  },
  // Another colour for the tile of the current company, because the row behind it has the same colour as `tile`.
  currentTile: { backgroundColor: colors.surface },
  letter: { color: colors.onPrimarySoft, fontSize: fontSize.lg, fontWeight: fontWeight.semibold },
}));

function Initial({ of: name, current }: { readonly of: string; readonly current: boolean }) {
  const styles = useStyles(pickerStyles);
  const [first = ''] = name.trim();
  return (
    <View style={[styles.tile, current && styles.currentTile]}>
      <Text aria-hidden style={styles.letter}>
        {first.toUpperCase()}
      </Text>
    </View>
  );
}

/** Lists the user's companies. The chosen one is opened, and stays the current company on this device. */
export function CompanyPickerScreen() {
  const t = useT();
  const styles = useStyles(pickerStyles);
  const { colors } = useTheme();
  const router = useRouter();
  const startAt = useStartAt();
  const { user, memberships, currentCompanyId, removedFrom, select, signOut } = useCompanyPicker();

  async function open(membership: Membership) {
    if (await select(membership)) startAt(paths.dashboard);
  }

  const create = { label: t('newCompany'), icon: 'plus', onPress: () => router.push(paths.newCompany) } as const;
  return (
    <Screen
      narrow
      top={
        <View style={styles.top}>
          <Button variant="ghost" icon="log-out" label={t('logout')} onPress={signOut} />
        </View>
      }
      title={t('companies_title')}
      subtitle={user ? `${user.name} · ${user.email}` : t('companies_subtitle')}
    >
      {removedFrom !== null && (
        <Note icon="ban" tone="danger">
          {t('companies_removed', { company: removedFrom.companyName })}
          {removedFrom.unsent ? ` ${t('companies_removedUnsent', { count: removedFrom.unsent })}` : ''}
        </Note>
      )}
      {memberships.length === 0 ? (
        <Card>
          <EmptyState icon="building" title={t('companies_empty')} body={t('companies_emptyBody')} action={create} />
        </Card>
      ) : (
        <>
          <RowCard>
            {memberships.map((membership) => {
              const { companyId, companyName, role } = membership;
              const current = companyId === currentCompanyId;
              return (
                <ListRow
                  key={companyId}
                  title={companyName}
                  titleLines={2}
                  subtitle={t(roleLabel(role))}
                  selected={current}
                  left={<Initial of={companyName} current={current} />}
                  right={
                    current ? (
                      <View>
                        <StatusBadge tone="primary" icon="check" label={t('companies_current')} />
                      </View>
                    ) : (
                      <Icon name="chevron-right" size={20} color={colors.textSubtle} />
                    )
                  }
                  onPress={() => void open(membership)}
                />
              );
            })}
          </RowCard>
          <Button variant="secondary" {...create} />
        </>
      )}
    </Screen>
  );
}
