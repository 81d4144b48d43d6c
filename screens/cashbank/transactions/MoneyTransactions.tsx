import { type ReactNode, useCallback } from 'react';
import { useT } from '@/core/messages/useT';
import type { BankTxnRow, TxnScope } from '@/features/cashbank/transactions/txnText';
import type { TxnList } from '@/features/cashbank/transactions/useTxnList';
import type { TransferTarget } from '@/features/cashbank/transfers/transferForm';
import { SearchField } from '@/ui/fields/SearchField';
import { List, type RowPlace } from '@/ui/lists/List';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Section } from '@/ui/page/Section';
import { ListHead } from '../../shared/lists/ListHead';
import { TxnEmpty } from './TxnEmpty';
import { TxnFilterBar } from './TxnFilterBar';
import { TxnRow } from './TxnRow';
import { useTxnRowActions } from './useTxnRowActions';

const texts = {
  bank: { search: 'bank_txnSearch', empty: 'bank_noTxns' },
  cash: { search: 'cash_searchPlaceholder', empty: 'cash_empty' },
} as const;

interface MoneyTransactionsProps {
  readonly scope: TxnScope;
  readonly txns: TxnList;
  /** The card with the balance, shown above the transactions. */
  readonly above: ReactNode;
  readonly onEditTransfer: (target: TransferTarget) => void;
}

/** The transactions of a bank account or of the cash in hand, with search, filters and a menu for each. */
export function MoneyTransactions({ scope, txns, above, onEditTransfer }: MoneyTransactionsProps) {
  const t = useT();
  const { open, hasActions, sheets } = useTxnRowActions(scope, onEditTransfer);
  const { error, isLoading, filters } = txns;
  // Memoized, so that typing into the search does not render the rows again.
  const renderRow = useCallback(
    (row: BankTxnRow, place: RowPlace) => (
      <TxnRow r={row} scope={scope} place={place} onLongPress={hasActions(row) ? open : undefined} />
    ),
    [scope, hasActions, open],
  );
  const header = (
    <ListHead>
      {above}
      <Section title={t('bank_transactions')} />
      <SearchField value={txns.search} onChangeText={txns.setSearch} placeholder={t(texts[scope].search)} />
      <TxnFilterBar f={filters} />
    </ListHead>
  );
  const none = isLoading ? <Loading /> : <TxnEmpty f={filters} empty={texts[scope].empty} />;
  return (
    <>
      <List
        listKey={txns.listKey}
        total={error ? 0 : txns.total}
        rowAt={txns.rowAt}
        renderRow={renderRow}
        onVisible={txns.onVisible}
        header={header}
        empty={error ? <ReadFailed error={error} retry={txns.retry} /> : none}
      />
      {sheets}
    </>
  );
}
