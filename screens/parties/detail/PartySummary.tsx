import { Linking, View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { PartyActions } from '@/features/parties/detail/usePartyActions';
import type { PartyDetailView } from '@/features/parties/detail/usePartyDetail';
import { partyEditorPath } from '@/features/parties/partyEditorPath';
import type { PartyListRow } from '@/features/parties/partyRecords';
import { paymentLabels } from '@/features/payments/paymentLabels';
import { usePaymentActions } from '@/features/payments/usePaymentActions';
import { useAction } from '@/features/shared/editing/useAction';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { Button, type ButtonProps } from '@/ui/controls/Button';
import { Card } from '@/ui/page/Card';
import { Wrap } from '@/ui/page/Wrap';
import { AmountText } from '@/ui/text/AmountText';
import { FitText } from '@/ui/text/FitText';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RecordTitle } from '../../shared/page/RecordHead';
import { balanceTones } from '../Balance';
import { statusSwitch } from '../statusSwitch';

const summaryStyles = themed(({ colors, space }) => ({
  summary: { gap: space[3] },
  fields: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space[6], rowGap: space[2] },
  field: { maxWidth: '100%' },
  // The cards are side by side if there is room for two.
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: space[3] },
  card: { flexGrow: 1, flexShrink: 1, flexBasis: 260 },
  // Wide enough that a phone shows two in each line, without a gap at the end.
  button: { flexGrow: 1, minWidth: 140, maxWidth: 328, paddingHorizontal: space[2] },
  label: { color: colors.textMuted },
}));

function Figures({ d: { balance, opening, loyalty } }: { readonly d: PartyDetailView }) {
  const styles = useStyles(summaryStyles);
  const t = useT();
  if (!balance) return null;
  const openingText = opening
    ? t('parties_openingCaption', {
        amount: opening.amount,
        side: t(opening.side === 'pay' ? 'party_toPay' : 'party_toReceive'),
        date: opening.asOf ? dmyDate(opening.asOf) : '',
      })
    : t('parties_noOpening');
  return (
    <View style={styles.cards}>
      <Card style={styles.card}>
        <Text variant="label" style={styles.label}>
          {t(balance.side === 'settled' ? 'parties_balance' : balance.label)}
        </Text>
        <AmountText value={balance.value} size="xl" tone={balanceTones[balance.side]} />
        <Text variant="caption">{openingText}</Text>
      </Card>
      {loyalty && (
        <Card style={styles.card}>
          <Text variant="label" style={styles.label}>
            {t('parties_loyaltyPoints')}
          </Text>
          <FitText variant="title">{`${loyalty.points} ${t('parties_pts')}`}</FitText>
          <Text variant="caption">{t('parties_pointsCaption')}</Text>
        </Card>
      )}
    </View>
  );
}

interface PayButtonProps extends Pick<ButtonProps, 'variant'> {
  readonly partyId: string;
  readonly kind: PartyDetailView['payments'][number];
}

function PayButton({ partyId, kind, variant }: PayButtonProps) {
  const t = useT();
  const { access, pay } = usePaymentActions({ kind, navigate: useNavigate() });
  if (!access.canCreate) return null;
  const label = t(paymentLabels(kind).pay);
  return <Button size="lg" variant={variant} icon="wallet" label={label} onPress={() => pay({ partyId })} />;
}

/** The top of a party's page: its status, balance and contact data, and the buttons for it. */
export function PartySummary({ party, actions }: { readonly party: PartyListRow; readonly actions: PartyActions }) {
  const styles = useStyles(summaryStyles);
  const t = useT();
  const navigate = useNavigate();
  const { d } = actions;
  const call = useAction(async () => void (await Linking.openURL(`tel:${d.dial}`)));
  const edit = () => navigate(partyEditorPath({ id: party.id }));
  const buttons: (ButtonProps | false | null)[] = [
    d.canEdit && { variant: 'soft', icon: 'edit', label: t('sc_edit'), onPress: edit },
    d.dial !== null && { icon: 'phone', label: t('parties_call'), onPress: () => call.run() },
    d.canAdjust && { icon: 'gift', label: t('parties_adjustPoints'), onPress: d.adjust.openFor },
    statusSwitch(actions, t),
  ];
  return (
    <View style={styles.summary}>
      <RecordTitle title={party.name}>
        <Wrap>
          {d.kindLabel && <StatusBadge tone="neutral" icon="user" label={t(d.kindLabel)} />}
          {d.showStatus && !party.isActive && (
            <StatusBadge tone="neutral" icon="archive" label={t('parties_statusInactive')} />
          )}
          {d.groupName && <StatusBadge tone="primary" icon="layers" label={d.groupName} />}
          {d.overLimit && <StatusBadge tone="danger" icon="alert" label={t('parties_overLimit')} />}
        </Wrap>
      </RecordTitle>
      {d.headerFields.length > 0 && (
        <View style={styles.fields}>
          {d.headerFields.map(({ label, value }) => (
            <View key={label} style={styles.field}>
              <Text variant="caption">{t(label)}</Text>
              <Text selectable>{value}</Text>
            </View>
          ))}
        </View>
      )}
      <Figures d={d} />
      {d.payments.map((kind, at) => (
        <PayButton key={kind} partyId={party.id} kind={kind} variant={at === 0 ? 'primary' : 'secondary'} />
      ))}
      <Wrap>
        {buttons.map(
          (button) => button && <Button key={button.label} variant="secondary" style={styles.button} {...button} />,
        )}
      </Wrap>
    </View>
  );
}
