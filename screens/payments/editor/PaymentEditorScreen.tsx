import { View } from 'react-native';
import { type T, useT } from '@/core/messages/useT';
import type { PaymentEditorOptions } from '@/features/payments/editor/paymentSession';
import type { PaymentEditorTarget } from '@/features/payments/editor/paymentState';
import { type PaymentEditorModel, usePaymentEditor } from '@/features/payments/editor/usePaymentEditor';
import { paymentLabels } from '@/features/payments/paymentLabels';
import { EmptyState } from '@/ui/lists/EmptyState';
import { EditorFrame } from '@/ui/page/EditorFrame';
import { useBeginAtTop } from '@/ui/page/keepInView';
import { Loading, NotAllowed, ReadFailed } from '@/ui/page/PageStates';
import { UnsavedSheet } from '@/ui/sheets/UnsavedSheet';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';
import { FormCard } from '../../documents/editor/fields/FormCard';
import { TextField } from '../../documents/editor/fields/TextField';
import { WayOfPaying } from '../../documents/editor/money/PaidBy';
import { SaveBar } from '../../documents/editor/SaveBar';
import { summaryStyles } from '../../documents/editor/SummaryBar';
import { useSaveReport } from '../../documents/editor/useSaveReport';
import { GapSheet } from '../../documents/numbering/GapSheet';
import { NumberNoticeNote } from '../../documents/numbering/NumberNoticeNote';
import { ErrorText } from '../../shared/fields/ErrorText';
import { FirmChip } from '../../shared/firms/FirmChip';
import { OvertakenSheet } from '../../shared/page/OvertakenSheet';
import { StoredPayment } from '../view/StoredPayment';
import { OpenBills } from './OpenBills';
import { PaymentMoney } from './PaymentMoney';
import { PaymentParty } from './PaymentParty';

export interface PaymentEditorScreenProps extends Pick<PaymentEditorOptions, 'onClose' | 'onSaved'> {
  readonly target: PaymentEditorTarget;
}

interface EditorProps {
  readonly e: PaymentEditorModel;
}

function captionOf({ number, takesNumber, state }: PaymentEditorModel, t: T): string {
  if (!number) return '';
  return takesNumber ? t('sales_nextNumber', { number }) : t('sales_editingRevision', { n: state.revision });
}

/**
 * Returns what is shown instead of the form while there is nothing to edit or save, e.g. during loading. Returns null
 * if the form can be shown.
 */
function insteadOfForm(e: PaymentEditorModel, t: T) {
  const back = { label: t('back'), icon: 'arrow-left', onPress: e.requestClose } as const;
  const labels = paymentLabels(e.kind);
  if (e.loadError) return <ReadFailed error={e.loadError} retry={e.retry} />;
  if (e.notFound)
    return <EmptyState icon="inbox" title={t(labels.notFound)} body={t('pay_notFoundBody')} action={back} />;
  if (e.notEditable) return <EmptyState icon="lock" title={t('pay_err_notEditable')} action={back} />;
  if (!e.ready || !e.numbering.settled) return <Loading />;
  if (e.lockedDay) return <StoredPayment id={`${e.state.paymentId}`} />;
  return e.forbidden ? <NotAllowed onBack={e.requestClose} /> : null;
}

function Form({ e }: EditorProps) {
  const t = useT();
  const { saveError } = e;
  useBeginAtTop();
  return (
    <>
      <NumberNoticeNote notice={e.numbering.notice} />
      <PaymentParty e={e} />
      <PaymentMoney e={e} />
      {e.state.partyId !== null && <OpenBills e={e} />}
      <FormCard>
        <TextField label="sales_notes" help="pay_notesHelp" multiline value={e.state.notes} onChangeText={e.setNotes} />
      </FormCard>
      {saveError && (
        <ErrorText>
          {[t(saveError.message, saveError.values ?? {}), saveError.detail].filter(Boolean).join(' — ')}
        </ErrorText>
      )}
    </>
  );
}

function Totals({ e: { kind, totals } }: EditorProps) {
  const styles = useStyles(summaryStyles);
  const { colors } = useTheme();
  const t = useT();
  return (
    <View style={styles.bar}>
      <View style={styles.counts}>
        <Text variant="caption" style={styles.digits}>{`${t('pay_linkedTotal')} ${totals.linked.text}`}</Text>
        <Text variant="caption" style={[styles.digits, totals.unused.negative && { color: colors.danger }]}>
          {`${t('pay_unusedAdvance')} ${totals.unused.text}`}
        </Text>
      </View>
      <View style={styles.total}>
        <Text variant="caption">{t(paymentLabels(kind).amount)}</Text>
        <AmountText value={totals.amount.value} size="lg" style={styles.amount} />
      </View>
    </View>
  );
}

/** The editor for payments received and made, and for their links to bills. */
export function PaymentEditorScreen({ target, ...options }: PaymentEditorScreenProps) {
  const t = useT();
  const e = usePaymentEditor(target, options);
  const { isNew, saving, save, saveAndNew, confirm, numbering } = e;
  const { report, refusals } = useSaveReport(paymentLabels(e.kind).saved);
  const compact = e.presentation === 'page';
  const firmName = compact && e.firm.pickable && e.firm.current?.name;
  const instead = insteadOfForm(e, t);
  return (
    <>
      <EditorFrame
        title={e.ready ? e.title : t(e.kind === 'out' ? 'pay_paymentOut' : 'pay_receipt')}
        titleLines={1}
        // While the number is loading, a space keeps the height of this line.
        subtitle={instead ? undefined : [captionOf(e, t), firmName].filter(Boolean).join(' · ') || ' '}
        onBack={e.requestClose}
        actions={!instead && e.firm.pickable && <FirmChip compact={compact} firmId={e.firm.id} onPick={e.setFirm} />}
        footer={
          !instead && (
            <SaveBar {...{ isNew, saving, save, saveAndNew, report }}>
              <Totals e={e} />
              {/* The payment mode and bank account are repeated here, because their fields may be scrolled out of view. */}
              {e.mode.id !== 'cash' && e.moreRows.length === 0 && (
                <WayOfPaying
                  mode={e.mode.id}
                  disabled={e.chequeLock.head}
                  bankAccounts={e.bankAccounts}
                  bankAccountId={e.state.bankAccountId}
                  setMode={e.setMode}
                  setBankAccount={e.setBankAccount}
                />
              )}
            </SaveBar>
          )
        }
        busy={saving}
        refusals={refusals}
      >
        {instead ?? <Form key={e.revision} e={e} />}
      </EditorFrame>
      <UnsavedSheet
        open={confirm.open}
        name={confirm.name}
        onSave={instead ? undefined : () => report(confirm.save())}
        onDiscard={confirm.discard}
        onKeepEditing={confirm.cancel}
      />
      <GapSheet gap={numbering.gap} onAnswer={(go) => report(numbering.answerGap(go))} />
      <OvertakenSheet overtaken={e.overtaken}>
        <StoredPayment id={`${e.state.paymentId}`} />
      </OvertakenSheet>
    </>
  );
}
