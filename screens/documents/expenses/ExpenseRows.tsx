import type { ReactNode } from 'react';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { Expenses } from '@/features/cashbank/expenses/useExpenses';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { ListRow } from '@/ui/lists/ListRow';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { RowCard } from '../../shared/lists/RowCard';

interface RowsProps {
  readonly x: Expenses;
  readonly onPress: (id: string) => void;
}

const joined = (...parts: readonly string[]) => parts.filter(Boolean).join(' · ');

function Rows({ x, none, children }: { x: Expenses; none: PlainMessageId; children: readonly ReactNode[] }) {
  const t = useT();
  if (x.error) return <ReadFailed error={x.error} retry={x.retry} />;
  if (x.transactionsLoading) return <Loading />;
  return children.length === 0 ? <Text variant="muted">{t(none)}</Text> : <RowCard>{children}</RowCard>;
}

/** The expenses of the chosen category or item. */
export function ExpenseRows({ x, onPress }: RowsProps) {
  const t = useT();
  return (
    <Rows x={x} none="exp_noTransactions">
      {x.transactions.map(({ id, date, number, party, paymentTypes, status, amount }) => (
        <ListRow
          key={id}
          title={joined(dmyDate(date), number)}
          titleLines={2}
          subtitle={joined(party, paymentTypes.map(({ mode }) => t(mode.label)).join(', '), t(status.label))}
          subtitleLines={2}
          right={<AmountText value={amount.value} />}
          onPress={() => onPress(id)}
        />
      ))}
    </Rows>
  );
}

/** The rows of the expense category for redeemed loyalty points: the sales on which customers used their points. */
export function RedeemedRows({ x, onPress }: RowsProps) {
  const t = useT();
  return (
    <Rows x={x} none="exp_noLoyaltyRedeemed">
      {(x.loyaltyRedeemed ?? []).map(({ id, date, number, party, points, value }) => (
        <ListRow
          key={id}
          title={joined(dmyDate(date), number)}
          titleLines={2}
          subtitle={joined(party, `${t('exp_colLoyaltyPoints')} ${points}`)}
          subtitleLines={2}
          right={<AmountText value={value.value} />}
          onPress={() => onPress(id)}
        />
      ))}
    </Rows>
  );
}
