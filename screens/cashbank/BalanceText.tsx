import { absAmount } from '@/features/shared/values/amounts';
import { AmountText, type AmountTextProps } from '@/ui/text/AmountText';

/**
 * Shows an amount without its minus sign. Instead, the colour shows that an amount is negative, e.g. an overdraft or
 * money paid out.
 */
export function BalanceText({ minor, size }: { readonly minor: bigint; readonly size?: AmountTextProps['size'] }) {
  return <AmountText value={absAmount(minor)} tone={minor < 0n ? 'payable' : 'receivable'} size={size} />;
}
