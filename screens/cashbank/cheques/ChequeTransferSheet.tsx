import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { Cheque, ChequesModel } from '@/features/cashbank/cheques/useCheques';
import { absAmount } from '@/features/shared/values/amounts';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { DayInput } from '@/ui/fields/DayInput';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { AmountText } from '@/ui/text/AmountText';
import { Fact } from '@/ui/text/Fact';
import { AccountField, bankOptions } from '../AccountField';
import { EditorField } from '../EditorField';
import { EditorSheet } from '../EditorSheet';

/** Deposits a received cheque, or withdraws one that the shop has issued. */
export function ChequeTransferSheet({ cheque, model }: { readonly cheque: Cheque; readonly model: ChequesModel }) {
  const t = useT();
  const { transfer, banks, canAct } = model;
  const isReceived = cheque.direction === 'in';
  const fieldEditor = {
    form: transfer,
    set: (field: string, text: string) => (field === 'date' ? transfer.setDate : transfer.setDescription)(text),
  };
  return (
    <>
      <EditorSheet
        title={t('chq_transferTitle')}
        editor={transfer}
        canSave={canAct}
        savedMessage="chq_updated"
        inBanner={() => true}
        onClose={transfer.close}
      >
        <View>
          <Fact label={t(isReceived ? 'chq_receivedFrom' : 'chq_paidTo')} value={cheque.partyName} />
          <Fact label={t('chq_amount')}>
            <AmountText value={absAmount(cheque.amountMinor)} />
          </Fact>
          <Fact label={t('chq_date')} value={dmyDate(cheque.chequeDate)} />
          <Fact label={t('chq_ref')} value={cheque.reference} />
        </View>
        <AccountField
          label={isReceived ? 'chq_depositTo' : 'chq_withdrawFrom'}
          help="helpChq_account"
          placeholder="xfer_selectBank"
          options={[{ value: '', label: t('xfer_cash'), icon: 'banknote' }, ...bankOptions(banks)]}
          value={transfer.account}
          onPick={transfer.setAccount}
        />
        <EditorField
          editor={fieldEditor}
          field="date"
          label="chq_transferDate"
          help="helpChq_date"
          required
          as={DayInput}
        />
        <EditorField
          editor={fieldEditor}
          field="description"
          label="xfer_description"
          help="helpXfer_description"
          multiline
        />
      </EditorSheet>
      {/* Not inside the sheet: this question appears during a save, when the sheet ignores taps. */}
      {transfer.early && (
        <ConfirmSheet
          open
          title={t('chq_earlyTitle', { date: transfer.early.chequeDate })}
          body={t('chq_earlyBody', { date: transfer.early.date })}
          confirmLabel={t('chq_earlyYes')}
          cancelLabel={t('chq_earlyNo')}
          onConfirm={() => transfer.early?.answer(true)}
          onClose={() => transfer.early?.answer(false)}
        />
      )}
    </>
  );
}
