import { memo } from 'react';
import { View } from 'react-native';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { BillSummaryRow } from '@/features/payments/editor/paymentAmounts';
import type { PaymentEditorModel } from '@/features/payments/editor/usePaymentEditor';
import { useShownBills } from '@/features/payments/editor/useShownBills';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { Button } from '@/ui/controls/Button';
import { Touchable } from '@/ui/controls/Touchable';
import { MoneyInput } from '@/ui/fields/MoneyInput';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { SideBySide } from '@/ui/page/SideBySide';
import { TickBox } from '@/ui/sheets/MultiOptionSheet';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { toneColors } from '@/ui/theme/tones';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { FormCard } from '../../documents/editor/fields/FormCard';
import { ErrorText } from '../../shared/fields/ErrorText';

const billStyles = themed(({ borderWidth, colors, radius, space, target }) => ({
  bills: { gap: space[2] },
  bill: { gap: space[2], padding: space[2], borderWidth, borderColor: colors.border, borderRadius: radius.md },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space[2] },
  tick: {
    flexGrow: 100,
    flexBasis: 200,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    minHeight: target.min,
    paddingLeft: space[1],
  },
  texts: { flex: 1 },
  amount: { flexGrow: 1, flexBasis: 168 },
  digits: { textAlign: 'right' },
}));

type BillCardProps = Omit<BillSummaryRow, 'error'> &
  Pick<PaymentEditorModel, 'toggleBill' | 'setLink' | 'amountOf'> & { readonly error: PlainMessageId | null };

/**
 * One bill with its linked amount. Memoized, so that typing renders only the cards whose amount changes, even among a
 * thousand bills.
 */
const BillCard = memo(function BillCard(props: BillCardProps) {
  const { invoiceId, linked, error } = props;
  const styles = useStyles(billStyles);
  const { bg, fg } = toneColors(useTheme(), 'success');
  const t = useT();
  const title = [props.docType === 'expense' && t('doc_expense'), props.number].filter(Boolean).join(' · ');
  const number = props.number || title;
  return (
    <View style={[styles.bill, linked && { backgroundColor: bg, borderColor: fg }]}>
      <View style={styles.line}>
        <Touchable
          accessibilityRole="checkbox"
          accessibilityLabel={t('pay_linkBill', { number })}
          accessibilityState={{ checked: linked }}
          onPress={() => props.toggleBill(invoiceId)}
          style={styles.tick}
        >
          <TickBox ticked={linked} />
          <View style={styles.texts}>
            <Text variant="label">{title}</Text>
            <Text variant="caption">
              {`${dmyDate(props.docDate)} · ${t('pay_billOpen')} ${props.amountOf(props.capMinor).text}`}
            </Text>
          </View>
        </Touchable>
        <View style={styles.amount}>
          <MoneyInput
            accessibilityLabel={t('pay_linkAmountFor', { number })}
            placeholder="0.00"
            invalid={error !== null}
            style={styles.digits}
            value={props.value}
            onChangeText={(text) => props.setLink(invoiceId, text)}
          />
        </View>
      </View>
      {error && <ErrorText>{t(error)}</ErrorText>}
    </View>
  );
});

function Bills({ e }: { readonly e: PaymentEditorModel }) {
  const styles = useStyles(billStyles);
  const t = useT();
  const { rows, toggleBill, setLink, amountOf } = e;
  const { shown, hidden, showMore } = useShownBills(e);
  if (e.billsError) return <ReadFailed error={e.billsError} retry={e.retryBills} />;
  if (e.billsLoading) return <Loading />;
  // Without bills, a note replaces the cards and the buttons "Auto" and "Clear". But the buttons stay while the payment
  // has links: a bill that was cancelled after it was linked has no card, and the buttons remove its link.
  if (rows.length === 0 && e.state.links.size === 0) {
    const paysOlder = e.owesOldBalance ? 'pay_paysOld' : 'pay_paysWithoutBill';
    return (
      <Note icon="info" tone="info">
        {t(e.owed?.older ? paysOlder : 'pay_noOpenBills')}
      </Note>
    );
  }
  return (
    <View style={styles.bills}>
      <SideBySide>
        <Button variant="soft" icon="link" label={t('pay_autoLink')} onPress={e.autoFill} />
        <Button variant="secondary" icon="unlink" label={t('pay_clearLinks')} onPress={e.clearLinks} />
      </SideBySide>
      {shown.map((row) => (
        <BillCard
          key={row.invoiceId}
          {...row}
          error={e.rowError(row.invoiceId)}
          {...{ toggleBill, setLink, amountOf }}
        />
      ))}
      {hidden > 0 && <Button variant="ghost" label={t('pay_moreBills', { count: hidden })} onPress={showMore} />}
    </View>
  );
}

/** The party's open bills, and the amount of the payment that is linked to each. */
export function OpenBills({ e }: { readonly e: PaymentEditorModel }) {
  const t = useT();
  const error = e.error('links');
  const isEmpty = !e.billsLoading && !e.billsError && e.rows.length === 0 && e.state.links.size === 0;
  // If all open bills belong to other firms, the notes in `PaymentParty` say so.
  if (isEmpty && e.otherFirms.length > 0) return null;
  return (
    <FormCard title={t('pay_settleBills')}>
      <Bills e={e} />
      {error && <ErrorText>{t(error)}</ErrorText>}
    </FormCard>
  );
}
