/*
 * Shows one bank account, chosen by the id in the route, and lets the user edit it or move money
 * in or out. `useBanksScreen` supplies the account and its transactions, and three pieces of state
 * decide which sheet is open. A choice in the action sheet sets the transfer target for the
 * transfer sheet; editing a transfer from the list of transactions sets the same state.
 */
import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useBanksScreen } from '@/features/cashbank/banks/useBanksScreen';
import { useTransferAccess } from '@/features/cashbank/transfers/transferAccess';
import type { TransferTarget } from '@/features/cashbank/transfers/transferForm';
import { depositWithdrawMenu, transferKindOf } from '@/features/cashbank/transfers/transferKinds';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useRecordRoute } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { Page } from '@/ui/page/Page';
import { PageHeader } from '@/ui/page/PageHeader';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { ActionSheet } from '@/ui/sheets/ActionSheet';
import { Text } from '@/ui/text/Text';
import { BalanceCard, cardButton } from '../BalanceCard';
import { BalanceText } from '../BalanceText';
import { MoneyTransactions } from '../transactions/MoneyTransactions';
import { TransferSheet } from '../transfers/TransferSheet';
import { BankEditorSheet } from './BankEditorSheet';

/** The page of a bank account, with its balance and transactions. */
export function BankViewScreen() {
  const t = useT();
  const back = useGoBack(paths.cashBank);
  const { selected: bank, isLoading, error, retry, canManage, txns } = useBanksScreen(useRecordRoute().id);
  const access = useTransferAccess();
  // The menu lists just the kinds of transfer that this user may make; `access.any` decides
  // whether its button appears.
  const entries = depositWithdrawMenu.filter(({ kind }) => access.can(transferKindOf(kind, true)));
  // Receives the whole account when editing starts, though the editor sheet reads its `id` alone.
  const [edited, setEdited] = useState<{ id: string } | null>(null);
  const [transfer, setTransfer] = useState<TransferTarget | null>(null);
  const [choosing, setChoosing] = useState(false);

  const buttons = (access.any || canManage) && (
    <>
      {access.any && (
        <Button icon="repeat" label={t('xfer_depositWithdraw')} style={cardButton} onPress={() => setChoosing(true)} />
      )}
      {canManage && (
        <Button
          variant="secondary"
          icon="edit"
          label={t('bank_viewEdit')}
          style={cardButton}
          onPress={() => setEdited(bank)}
        />
      )}
    </>
  );
  // Without an account there is no card and so no buttons, which means that `setEdited` can't be
  // reached before `bank` is there. An empty account number or UPI ID gets no line.
  const card = bank && (
    <BalanceCard buttons={buttons}>
      <BalanceText minor={bank.balanceMinor} size="xl" />
      {bank.accountNo !== '' && <Text variant="caption" selectable>{`${t('bank_accountNo')}: ${bank.accountNo}`}</Text>}
      {bank.upiId !== '' && <Text variant="caption" selectable>{`${t('bank_upiId')}: ${bank.upiId}`}</Text>}
    </BalanceCard>
  );

  // The error is checked first, so it shows even if the read is still marked as loading. The title
  // falls back to the general one until the account is known.
  return (
    <Page header={<PageHeader title={bank?.name ?? t('nav_bankAccounts')} onBack={back} />}>
      {error ? (
        <ReadFailed error={error} retry={retry} />
      ) : isLoading ? (
        <Loading />
      ) : (
        <MoneyTransactions scope="bank" txns={txns} above={card} onEditTransfer={setTransfer} />
      )}
      <ActionSheet
        open={choosing}
        title={t('xfer_depositWithdraw')}
        actions={entries.map(({ kind, label, icon }) => ({
          label: t(label),
          icon,
          // A missing account gives null, the same value as when no transfer is chosen.
          onPress: () => setTransfer(bank && { kind, bankId: bank.id }),
        }))}
        onClose={() => setChoosing(false)}
      />
      <BankEditorSheet target={edited} onClose={() => setEdited(null)} />
      <TransferSheet target={transfer} onClose={() => setTransfer(null)} />
    </Page>
  );
}
