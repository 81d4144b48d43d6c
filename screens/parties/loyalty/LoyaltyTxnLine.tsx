/*
 * Renders one transaction in a party's loyalty history: a status dot, the kind and number, the
 * date and note, and the figures that apply. Most figures are optional and left out when absent,
 * so one layout serves bills and adjustments. A line with an invoice id opens its bill through
 * `onOpenBill`; one without it cannot be pressed.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { LoyaltyTxnView } from '@/features/parties/loyalty/useLoyaltyParty';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RowFrame } from '../../shared/lists/RowFrame';
import { partyRowStyles } from '../rowStyles';

interface LoyaltyTxnLineProps {
  /**
   * Absent figures come in two forms: `total` and `adjustC` are null, `redeemed` and `earned` are
   * ''. The tests follow this exactly. A plain truth test on `adjustC` would hide an adjustment of
   * `0n`, which is falsy.
   */
  readonly row: LoyaltyTxnView;
  readonly first: boolean;
  readonly last: boolean;
  readonly onOpenBill: (invoiceId: string, docType: string | null) => void;
}

/**
 * `expired` holds only the colour. It stands after `dot` in the style array and so overrides its
 * background.
 */
const dotStyles = themed(({ colors, radius }) => ({
  dot: { width: 8, height: 8, borderRadius: radius.full, backgroundColor: colors.success },
  expired: { backgroundColor: colors.danger },
}));

/**
 * Joins the parts that have text. `joined('A', '', 'B')` gives "A · B", and a part of false, as
 * from `expired && state`, vanishes in the same way.
 */
const joined = (...parts: readonly (string | false)[]) => parts.filter(Boolean).join(' · ');

/**
 * `memo` spares unchanged lines while the list around them renders again, provided that `row` and
 * `onOpenBill` keep their identity.
 */
export const LoyaltyTxnLine = memo(function LoyaltyTxnLine({ row, first, last, onOpenBill }: LoyaltyTxnLineProps) {
  const styles = useStyles(partyRowStyles);
  const dot = useStyles(dotStyles);
  const t = useT();
  const { invoiceId, expired, total, redeemed, earned, adjust } = row;
  // The dot carries this text as its spoken label in both states. The visible caption repeats it
  // only for expired points, so that expiry can be told without seeing the colour.
  const state = t(expired ? 'loyalty_statusExpired' : 'loyalty_statusActive');
  return (
    <RowFrame first={first} last={last} onPress={invoiceId ? () => onOpenBill(invoiceId, row.docType) : undefined}>
      <View role="img" aria-label={state} style={[dot.dot, expired && dot.expired]} />
      <View style={styles.texts}>
        <Text style={styles.name}>{joined(t(row.typeLabel), row.number)}</Text>
        <Text variant="caption">{joined(dmyDate(row.date), row.note, expired && state)}</Text>
      </View>
      <View style={styles.figures}>
        {total !== null && <AmountText value={total} style={styles.figure} />}
        {redeemed !== '' && <Text variant="caption">{`${t('loyalty_colRedeemed')} ${redeemed}`}</Text>}
        {earned !== '' && <Text variant="caption">{`${t('loyalty_colEarned')} ${earned}`}</Text>}
        {row.adjustC !== null && (
          <>
            <Text style={[styles.figure, row.adjustC < 0n && styles.lost]}>{adjust}</Text>
            <Text variant="caption">{t('loyalty_colAdjustment')}</Text>
          </>
        )}
      </View>
    </RowFrame>
  );
});
