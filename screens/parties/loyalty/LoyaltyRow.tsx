/*
 * Renders one party of the loyalty list: available points beside the name, then points earned and
 * claimed, then discount and money balance. The row decides only the layout; the handlers come
 * from the caller, already bound to the party. `PointsButtons` receives the two actions through
 * the rest props.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useLayoutClass } from '@/core/theme/accessors';
import { formatIndian } from '@/domain/money/indianFormat';
import type { LoyaltyPartyRow } from '@/features/parties/loyalty/useLoyaltyPage';
import { AmountText } from '@/ui/text/AmountText';
import { NameText } from '@/ui/text/NameText';
import { Text } from '@/ui/text/Text';
import { useStyles } from '@/ui/theme/useStyles';
import { RowFrame } from '../../shared/lists/RowFrame';
import { balanceTones } from '../Balance';
import { partyRowStyles } from '../rowStyles';
import { PointsButtons, type PointsButtonsProps } from './PointsButtons';

/**
 * `stacked` is taken out because the row sets it from the window's layout class.
 */
interface LoyaltyRowProps extends Omit<PointsButtonsProps, 'stacked'> {
  /**
   * `availableC` is a bigint used only for its sign: below `0n` the points get the `lost` style,
   * while zero stays plain. The text shown is `available`.
   */
  readonly row: LoyaltyPartyRow;
  readonly first: boolean;
  readonly last: boolean;
  readonly onOpen: () => void;
}

export function LoyaltyRow({ row, first, last, onOpen, ...actions }: LoyaltyRowProps) {
  const styles = useStyles(partyRowStyles);
  const t = useT();
  // In a compact window the buttons stand below each other, which leaves more width for the texts.
  const compact = useLayoutClass() === 'compact';
  // If both actions are false, the result is false as well, so the frame gets no empty button
  // container.
  const buttons = (actions.onAdjust || actions.onShare) && <PointsButtons {...actions} stacked={compact} />;
  return (
    <RowFrame first={first} last={last} label={row.name} onPress={onOpen} buttons={buttons}>
      <View style={styles.texts}>
        <View style={styles.line}>
          <NameText style={[styles.texts, styles.name]}>{row.name}</NameText>
          <Text
            style={[styles.figure, row.availableC < 0n && styles.lost]}
          >{`${row.available} ${t('parties_pts')}`}</Text>
        </View>
        <Text variant="caption">{`${t('loyalty_colEarned')} ${row.earned} · ${t('loyalty_colClaimed')} ${row.claimed}`}</Text>
        <View style={styles.line}>
          <Text
            variant="caption"
            style={styles.texts}
          >{`${t('loyalty_colDiscount')} ${formatIndian(row.discount)}`}</Text>
          <Text variant="caption">{t(row.balance.label)}</Text>
          <AmountText value={row.balance.value} size="sm" tone={balanceTones[row.balance.side]} />
        </View>
      </View>
    </RowFrame>
  );
}
