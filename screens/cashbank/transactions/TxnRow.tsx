import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { BankTxnRow } from '@/features/cashbank/transactions/txnText';
import { type TxnScope, txnRowText, txnWhen } from '@/features/cashbank/transactions/txnText';
import type { RowPlace } from '@/ui/lists/List';
import { ListRow } from '@/ui/lists/ListRow';
import { useRowEdge } from '@/ui/lists/useRowEdge';
import { BalanceText } from '../BalanceText';

export interface TxnRowProps {
  readonly r: BankTxnRow;
  readonly scope: TxnScope;
  readonly place: RowPlace;
  /** Opens the row's menu. Also called on a tap. */
  readonly onLongPress?: (row: BankTxnRow) => void;
}

export function TxnRow({ r, scope, place, onLongPress }: TxnRowProps) {
  const { type, name } = txnRowText(r, scope, useT());
  const named = r.kind !== 'opening' && name !== '';
  return (
    <View style={useRowEdge(place.first, place.last)}>
      <ListRow
        title={type}
        // The date comes first, because a long name is cut off at its end.
        subtitle={named ? `${txnWhen(r)} · ${name}` : txnWhen(r)}
        subtitleLines={2}
        right={<BalanceText minor={r.amountMinor} />}
        onLongPress={onLongPress && (() => onLongPress(r))}
      />
    </View>
  );
}
