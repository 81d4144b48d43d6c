import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useLoyaltySettings } from '@/features/parties/loyalty/useLoyaltySettings';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { ThemedSwitch } from '@/ui/controls/ThemedSwitch';
import { ListRow } from '@/ui/lists/ListRow';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Icon } from '@/ui/theme/Icon';
import { Divided, Group } from '../blocks/Group';
import { SettingRow } from '../blocks/SettingRow';

/** The switch that turns loyalty points on and off. Turning them on opens their setup page. */
export function LoyaltySection() {
  const t = useT();
  const navigate = useNavigate();
  const { active, canSetup, turnOff, isLoading, error, retry } = useLoyaltySettings();
  if (error) return <ReadFailed error={error} retry={retry} />;
  if (isLoading) return <Loading />;
  const label = t('loyalty_enable');
  const setUp = () => navigate(paths.loyaltySetup);
  return (
    <>
      <Group>
        <Divided>
          <SettingRow
            label={label}
            summary={t(active ? 'loyalty_statusOnBody' : 'loyalty_offBody')}
            disabled={!canSetup}
            note={canSetup ? undefined : t('loyalty_noPermission')}
            control={
              <ThemedSwitch
                label={label}
                value={active}
                disabled={!canSetup}
                onChange={(on) => (on ? setUp() : turnOff.ask())}
              />
            }
          />
          {active && canSetup && (
            <ListRow title={t('loyalty_editSetup')} right={<Icon name="chevron-right" size={18} />} onPress={setUp} />
          )}
        </Divided>
      </Group>
      <ConfirmSheet
        danger
        open={turnOff.open}
        title={t('loyalty_turnOffTitle')}
        body={t('loyalty_turnOffBody')}
        confirmLabel={t('loyalty_turnOff')}
        busy={turnOff.busy}
        onConfirm={() => void turnOff.confirm()}
        onClose={turnOff.cancel}
      />
    </>
  );
}
