/*
 * Turns one listed payment into the dated row shared with other lists. The texts, the status and
 * the amount come from `paymentRowTexts`, so the row only arranges them. It is memoised with
 * `sameDatedRow`, which decides whether new props need a new drawing.
 */
import { memo } from 'react';
import { useT } from '@/core/messages/useT';
import { type ListedPayment, paymentRowTexts as texts } from '@/features/payments/list/usePaymentsList';
import { paymentTypesText } from '@/features/shared/payments/paymentModes';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { toneColors } from '@/ui/theme/tones';
import { DatedRow, sameDatedRow } from '../../shared/lists/DatedRow';

interface PaymentRowProps {
  readonly row: ListedPayment;
  readonly first: boolean;
  readonly last: boolean;
  /**
   * Takes the id, so that a list can pass one and the same function to all its rows.
   */
  readonly onPress: (id: string) => void;
}

/** A row in the list of payments. It also shows the payment's unused amount, if any. */
export const PaymentRow = memo(function PaymentRow({ row, onPress, ...place }: PaymentRowProps) {
  const t = useT();
  // If there is an unused amount, the status is plain text such as "50.00" followed by the label,
  // in the colour of the tone. Otherwise it is a badge with an icon.
  const { status, label, tone, icon, amount: unused } = texts.statusOf(row);
  const { fg } = toneColors(useTheme(), tone);
  return (
    <DatedRow
      {...place}
      date={row.payDate}
      party={row.partyName ?? ''}
      number={row.number}
      amount={texts.amountOf(row)}
      cancelled={status === 'cancelled'}
      captions={[`${row.number} · ${paymentTypesText(texts.paymentTypesOf(row), t)}`]}
      statusText={t(label)}
      status={
        unused ? (
          <Text variant="caption" style={{ color: fg }}>{`${unused} ${t(label)}`}</Text>
        ) : (
          <StatusBadge tone={tone} icon={icon} label={t(label)} />
        )
      }
      onPress={() => onPress(row.id)}
    />
  );
}, sameDatedRow);
