import { type ReactNode, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { useCashInHand } from '@/features/cashbank/transactions/useCashInHand';
import { useTransferAccess } from '@/features/cashbank/transfers/transferAccess';
import type { TransferTarget } from '@/features/cashbank/transfers/transferForm';
import { Button } from '@/ui/controls/Button';
import { Page } from '@/ui/page/Page';
import { ReadFailed } from '@/ui/page/PageStates';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { BalanceCard, cardButton } from '../BalanceCard';
import { BalanceText } from '../BalanceText';
import { TransferSheet } from '../transfers/TransferSheet';
import { MoneyTransactions } from './MoneyTransactions';

export interface CashInHandScreenProps {
  readonly top: ReactNode;
  readonly adjustOnOpen: boolean;
}

const correction: TransferTarget = { kind: 'cash_adjust' };

/** The cash in hand, with its balance and transactions. */
export function CashInHandScreen({ top, adjustOnOpen }: CashInHandScreenProps) {
  const t = useT();
  const { balanceMinor, isLoading, error, retry, txns } = useCashInHand();
  const { adjust } = useTransferAccess();
  const [target, setTarget] = useState(adjustOnOpen ? correction : null);

  const button = adjust && (
    <Button icon="sliders" label={t('xfer_titleCashAdjust')} style={cardButton} onPress={() => setTarget(correction)} />
  );
  const card = error ? (
    <ReadFailed error={error} retry={retry} />
  ) : (
    <BalanceCard buttons={button}>
      <Text variant="muted">{t('nav_cashInHand')}</Text>
      {isLoading ? <AmountText value={null} tone="muted" size="xl" /> : <BalanceText minor={balanceMinor} size="xl" />}
    </BalanceCard>
  );

  // Waits for the permission to adjust, which can load a moment after the screen opens.
  const shown = target === correction && !adjust ? null : target;
  return (
    <Page header={top}>
      <MoneyTransactions scope="cash" txns={txns} above={card} onEditTransfer={setTarget} />
      <TransferSheet target={shown} onClose={() => setTarget(null)} />
    </Page>
  );
}
