import { absAmount } from '@/features/shared/values/amounts';
import { AmountText, type AmountTextProps } from '@/ui/text/AmountText';

/**
 * Shows an amount without its minus sign. The colour tells a negative amount, e.g. an overdraft or money paid out, from
 * a positive one.
 */
export function BalanceText({ minor, size }: { readonly minor: bigint; readonly size?: AmountTextProps['size'] }) {
  return <AmountText value={absAmount(minor)} tone={minor < 0n ? 'payable' : 'receivable'} size={size} />;
}
