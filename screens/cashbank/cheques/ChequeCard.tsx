import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { chequeStatus, chequeTypeLabel } from '@/features/cashbank/cheques/chequeText';
import type { Cheque, ChequesModel } from '@/features/cashbank/cheques/useCheques';
import { useLockedDay } from '@/features/shared/editing/lockedDay';
import { absAmount } from '@/features/shared/values/amounts';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { Button } from '@/ui/controls/Button';
import { Touchable } from '@/ui/controls/Touchable';
import type { RowPlace } from '@/ui/lists/List';
import { useRowEdge } from '@/ui/lists/useRowEdge';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { LockedDayNote } from '../../shared/page/LockedDayNote';

const cardStyles = themed(({ colors, fontSize, space }) => ({
  card: {
    cursor: 'auto',
    gap: space[2],
    paddingHorizontal: space[4],
    paddingVertical: space[3],
    backgroundColor: colors.surface,
  },
  head: { flexDirection: 'row', gap: space[3] },
  foot: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  texts: { flex: 1 },
  title: { fontSize: fontSize.body },
}));

const closing = {
  in: { label: 'chq_deposit', icon: 'arrow-down' },
  out: { label: 'chq_withdraw', icon: 'arrow-up' },
} as const;

const joined = (...parts: string[]) => parts.filter(Boolean).join(' · ');

interface ChequeCardProps {
  readonly cheque: Cheque;
  readonly place: RowPlace;
  readonly model: Pick<ChequesModel, 'canAct' | 'postDated' | 'transfer' | 'reopen'>;
  readonly onHistory: (transferId: string) => void;
}

/** One cheque, with its party, its status and a button for the next step. */
export function ChequeCard({ cheque, place, model, onHistory }: ChequeCardProps) {
  const styles = useStyles(cardStyles);
  const t = useT();
  const { partyName, reference, date, chequeDate, lastTransferId } = cheque;
  const title = joined(t(chequeTypeLabel(cheque)), partyName);
  const open = cheque.transferId === null;
  const color = useTheme().colors[open ? 'warning' : 'success'];
  const { label, icon } = closing[cheque.direction];
  const locked = useLockedDay()(cheque.transferDate);
  const action = open ? (
    <Button variant="soft" icon={icon} label={t(label)} onPress={() => model.transfer.start(cheque)} />
  ) : (
    <Button variant="secondary" icon="restore" label={t('chq_reopen')} onPress={() => model.reopen.ask(cheque)} />
  );
  return (
    <Touchable
      role="group"
      aria-label={title}
      focusable={lastTransferId !== null}
      onLongPress={lastTransferId === null ? undefined : () => onHistory(lastTransferId)}
      style={[useRowEdge(place.first, place.last), styles.card]}
    >
      <View style={styles.head}>
        <View style={styles.texts}>
          <Text variant="heading" numberOfLines={2} style={styles.title}>
            {title}
          </Text>
          <Text variant="caption" numberOfLines={2}>
            {joined(reference, dmyDate(date))}
          </Text>
          {model.postDated.on && chequeDate !== '' && (
            <Text variant="caption">{`${t('chq_colChequeDate')}: ${dmyDate(chequeDate)}`}</Text>
          )}
        </View>
        <AmountText value={absAmount(cheque.amountMinor)} />
      </View>
      <View style={styles.foot}>
        <Icon name={open ? 'clock' : 'check'} size={16} color={color} />
        <Text variant="label" numberOfLines={2} style={[styles.texts, { color }]}>
          {chequeStatus(cheque, t)}
        </Text>
        {model.canAct && !locked && action}
      </View>
      <LockedDayNote locked={locked} />
    </Touchable>
  );
}
