import { absAmount } from '@/features/shared/values/amounts';
import { AmountText, type AmountTextProps } from '@/ui/text/AmountText';

/** Money that is there or came in, or that is missing or went out: its colour says which, not a sign. */
export function BalanceText({ minor, size }: { readonly minor: bigint; readonly size?: AmountTextProps['size'] }) {
  return <AmountText value={absAmount(minor)} tone={minor < 0n ? 'payable' : 'receivable'} size={size} />;
}
