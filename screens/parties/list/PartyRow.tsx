/*
 * Renders one party in the list: initials, name, a line of details and the balance. The raw
 * balance in minor units goes through `balanceView` once, and the result feeds both the spoken
 * label of the row and the visible `Balance`, so the two agree. Name, status and details depend
 * only on the props, and a press hands the party's id back to the caller.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { balanceView } from '@/features/parties/balanceView';
import { initials } from '@/features/parties/partyLabels';
import type { PartyListRow } from '@/features/parties/partyRecords';
import { NameText } from '@/ui/text/NameText';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { useStyles } from '@/ui/theme/useStyles';
import { RowFrame } from '../../shared/lists/RowFrame';
import { Balance } from '../Balance';
import { partyRowStyles } from '../rowStyles';

export interface PartyRowProps {
  readonly party: PartyListRow;
  /** Whether to mark an inactive party. False if the company has switched inactive parties off. */
  readonly showsStatus: boolean;
  readonly first: boolean;
  readonly last: boolean;
  readonly onOpen: (id: string) => void;
  /**
   * If left out, the frame gets no long-press handler at all.
   */
  readonly onMenu?: (id: string) => void;
}

/**
 * `memo` skips the render while all props are the same. The callbacks take an id, so a parent can
 * pass one stable function to all rows; a new closure for each row would defeat this.
 */
export const PartyRow = memo(function PartyRow({ party, showsStatus, first, last, onOpen, onMenu }: PartyRowProps) {
  const styles = useStyles(partyRowStyles);
  const t = useT();
  const balance = balanceView(party.balanceMinor);
  // Drives both the faded frame and the badge, so they appear together or not at all.
  const isInactive = showsStatus && !party.isActive;
  // A settled balance is described by its label alone, without an amount. For the other sides the
  // amount comes first, then the label.
  const balanceText = balance.side === 'settled' ? t(balance.label) : `${balance.amount} ${t(balance.label)}`;
  // Missing and empty parts drop out before joining, so no separator is left over: a phone and a
  // group without a city give "phone · group". If nothing remains, the text is '' and the caption
  // is not rendered.
  const details = [party.phone, party.billingAddress?.city, party.groupName].filter(Boolean).join(' · ');
  return (
    <RowFrame
      first={first}
      last={last}
      label={`${party.name}, ${balanceText}`}
      faded={isInactive}
      onPress={() => onOpen(party.id)}
      onLongPress={onMenu && (() => onMenu(party.id))}
    >
      <View style={styles.avatar}>
        <Text variant="label" allowFontScaling={false} style={styles.letters}>
          {initials(party.name)}
        </Text>
      </View>
      <View style={styles.texts}>
        <View style={styles.line}>
          <NameText style={styles.name}>{party.name}</NameText>
          {isInactive && <StatusBadge tone="neutral" label={t('parties_statusInactive')} />}
        </View>
        {details !== '' && (
          <Text variant="caption" numberOfLines={1}>
            {details}
          </Text>
        )}
      </View>
      <Balance balance={balance} />
    </RowFrame>
  );
});
