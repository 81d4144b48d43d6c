/*
 * Lists the bills that a payment settles, each with its date, total and the part paid by this
 * payment. Pressing a bill opens it, and a separate button removes its link to the payment.
 * Unlinking goes through the shared actions of the view model, whose `busy` flag blocks the
 * buttons of all bills while an action runs. For a cancelled payment, or one for which the model
 * says not to show bills, nothing is drawn.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { PaymentView } from '@/features/payments/view/paymentViewRecord';
import type { PaymentViewModel } from '@/features/payments/view/usePaymentView';
import { useAction } from '@/features/shared/editing/useAction';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { paymentPaths } from '@/features/shared/payments/paymentPaths';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { Button } from '@/ui/controls/Button';
import { Touchable } from '@/ui/controls/Touchable';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { toneColors } from '@/ui/theme/tones';
import { useStyles } from '@/ui/theme/useStyles';
import { RecordCard, recordStyles } from '../../documents/view/RecordCard';

/** The bills that a payment is linked to, with buttons to open and unlink them. */
export function SettledBills({ v, view }: { readonly v: PaymentViewModel; readonly view: PaymentView }) {
  const styles = useStyles(recordStyles);
  const theme = useTheme();
  const t = useT();
  // This hook and the others stay above the early return below, because React needs the same hooks
  // in the same order at each render, also when a payment becomes cancelled while it is shown.
  const navigate = useNavigate();
  const unlink = useAction(async (billId: string) => {
    // Takes the id of the bill, not that of the link, together with the id of the payment.
    const result = await v.actions.unlink(view.id, billId);
    // Only a success gets a message here. A failure is passed on unchanged, so `useAction` sees
    // its own details.
    return result.ok ? ({ ok: true, message: 'pay_unlinked' } as const) : result;
  });
  // A cancelled payment has no links, and its amount is no advance either.
  if (v.cancelled || !v.showsBills) return null;
  // A payment without links still gets the card, with a line that says so.
  return (
    <RecordCard title={t('payPrint_billsSettled')}>
      {view.links.length === 0 && <Text variant="muted">{t('pay_noLinks')}</Text>}
      {view.links.map(({ id, invoiceId, date, total, amount, stale, ...link }) => {
        // Only an expense may be without a number.
        const number = link.number || t('doc_expense');
        // The row is keyed by the id of the link, while opening and unlinking use `invoiceId`. The
        // unlink button is a sibling of the pressable part and not inside it, so pressing it does
        // not open the bill as well. `stale` is a message key, shown as a warning if it is set.
        return (
          <View key={id} style={styles.line}>
            <Touchable
              accessibilityRole="button"
              accessibilityLabel={`${number}, ${amount.text}`}
              style={({ pressed }) => [styles.line, styles.texts, styles.touch, pressed && styles.pressed]}
              onPress={() => navigate(paymentPaths(view.kind).bill(invoiceId))}
            >
              <View style={styles.texts}>
                <Text style={styles.strong}>{number}</Text>
                <Text variant="caption">
                  {[dmyDate(date), total && `${t('payPrint_billTotal')} ${total.text}`].filter(Boolean).join(' · ')}
                </Text>
                {stale && (
                  <Text variant="caption" style={{ color: toneColors(theme, 'warning').fg }}>
                    {t(stale)}
                  </Text>
                )}
              </View>
              <AmountText value={amount.value} />
            </Touchable>
            {v.can.unlink && (
              <Button
                variant="ghost"
                icon="unlink"
                accessibilityLabel={t('pay_unlinkBill', { number })}
                disabled={v.actions.busy}
                onPress={() => void unlink.run(invoiceId)}
              />
            )}
          </View>
        );
      })}
    </RecordCard>
  );
}
