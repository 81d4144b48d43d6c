import { View } from 'react-native';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { type TransferTarget, transferBankFields } from '@/features/cashbank/transfers/transferForm';
import { type TransferDialog, useTransferDialog } from '@/features/cashbank/transfers/useTransferDialog';
import { Segmented } from '@/ui/controls/Segmented';
import { DayInput } from '@/ui/fields/DayInput';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { MoneyInput } from '@/ui/fields/MoneyInput';
import { PickerField } from '@/ui/fields/PickerField';
import { Text } from '@/ui/text/Text';
import { OvertakenSheet } from '../../shared/page/OvertakenSheet';
import { AccountField, bankOptions } from '../AccountField';
import { BalanceText } from '../BalanceText';
import { EditorField } from '../EditorField';
import { EditorSheet } from '../EditorSheet';
import { StoredTransfer } from './StoredTransfer';

export interface TransferSheetProps {
  /** Null keeps the sheet closed. */
  readonly target: TransferTarget | null;
  readonly onClose: () => void;
}

const sides = {
  fromBank: { label: 'xfer_from', help: 'helpXfer_from' },
  toBank: { label: 'xfer_to', help: 'helpXfer_to' },
} as const;

const corrected = { label: 'xfer_accountName', help: 'helpXfer_accountName' } as const;

/** One side of a transfer: a bank account to choose, or cash, which is fixed. */
function Side({ dialog, field }: { readonly dialog: TransferDialog; readonly field: keyof typeof sides }) {
  const t = useT();
  const { label, help } = dialog.kind === 'bank_adjust' ? corrected : sides[field];
  if (!transferBankFields(dialog.kind)[field]) {
    return (
      <FieldWithHelp label={t(label)} help={t(help)}>
        <PickerField label={t(label)} value={t('xfer_cash')} disabled onPress={() => {}} />
      </FieldWithHelp>
    );
  }
  return (
    <AccountField
      label={label}
      help={help}
      placeholder="xfer_selectBank"
      error={dialog.error(field)}
      options={bankOptions(dialog.banks)}
      value={dialog.form[field]}
      onPick={(id) => dialog.set(field, id)}
    />
  );
}

interface DirectionProps {
  readonly dialog: TransferDialog;
  readonly label: PlainMessageId;
  readonly add: PlainMessageId;
  readonly reduce: PlainMessageId;
}

function Direction({ dialog, label, add, reduce }: DirectionProps) {
  const t = useT();
  return (
    <Segmented
      label={t(label)}
      value={dialog.form.add ? 'add' : 'reduce'}
      options={[
        { id: 'add', label: t(add), icon: 'plus' },
        { id: 'reduce', label: t(reduce), icon: 'minus' },
      ]}
      onChange={(id) => dialog.set('add', id === 'add')}
    />
  );
}

function Accounts({ dialog }: { readonly dialog: TransferDialog }) {
  const t = useT();
  if (dialog.kind === 'cash_adjust') {
    return <Direction dialog={dialog} label="xfer_titleCashAdjust" add="xfer_addCash" reduce="xfer_reduceCash" />;
  }
  if (dialog.kind === 'bank_adjust') {
    return (
      <>
        <Side dialog={dialog} field="toBank" />
        <FieldWithHelp label={t('xfer_type')} help={t('helpXfer_type')}>
          <Direction dialog={dialog} label="xfer_type" add="xfer_increase" reduce="xfer_reduce" />
        </FieldWithHelp>
      </>
    );
  }
  return (
    <>
      <Side dialog={dialog} field="fromBank" />
      <Side dialog={dialog} field="toBank" />
    </>
  );
}

function OpenTransferSheet({ target, onClose }: { readonly target: TransferTarget; readonly onClose: () => void }) {
  const t = useT();
  const dialog = useTransferDialog(target);
  const { isNew, updatedCashMinor, updatedBankMinor } = dialog;
  const updatedMinor = updatedCashMinor ?? updatedBankMinor;
  const ofCash = dialog.kind === 'cash_adjust';
  return (
    <EditorSheet
      title={t(dialog.title)}
      editor={dialog}
      canSave={dialog.allowed}
      saveLabel={isNew ? 'save' : 'xfer_update'}
      savedMessage={isNew ? 'xfer_saved' : 'xfer_updated'}
      goneMessage="xfer_missing"
      // This error is already shown below the field for the bank account.
      inBanner={(message) => message !== 'xfer_err_sameBank'}
      onClose={onClose}
    >
      <Accounts dialog={dialog} />
      <EditorField
        editor={dialog}
        field="amount"
        label={ofCash ? 'xfer_enterAmount' : 'xfer_amount'}
        help={ofCash ? 'helpXfer_adjustCash' : 'helpXfer_amount'}
        required
        as={MoneyInput}
        placeholder="0"
      />
      {updatedMinor !== null && (
        <View accessibilityLiveRegion="polite">
          <Text variant="muted">
            {t(ofCash ? 'xfer_updatedCash' : 'xfer_updatedBalance', { amount: '' })}
            <BalanceText minor={updatedMinor} />
          </Text>
        </View>
      )}
      <EditorField editor={dialog} field="date" label="xfer_date" help="helpXfer_date" required as={DayInput} />
      <EditorField editor={dialog} field="description" label="xfer_description" help="helpXfer_description" multiline />
      <OvertakenSheet overtaken={dialog.overtaken}>
        {dialog.stored && <StoredTransfer transfer={dialog.stored} />}
      </OvertakenSheet>
    </EditorSheet>
  );
}

/** Transfers money between cash and bank accounts, or corrects the balance of one of them. */
export function TransferSheet({ target, onClose }: TransferSheetProps) {
  return target && <OpenTransferSheet key={`${target.kind} ${target.id}`} target={target} onClose={onClose} />;
}
