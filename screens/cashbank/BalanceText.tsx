import { absAmount } from '@/features/shared/values/amounts';
import { AmountText, type AmountTextProps } from '@/ui/text/AmountText';

/** An amount without a sign. Its colour tells whether it came in or is available, or went out or is missing. */
export function BalanceText({ minor, size }: { readonly minor: bigint; readonly size?: AmountTextProps['size'] }) {
  return <AmountText value={absAmount(minor)} tone={minor < 0n ? 'payable' : 'receivable'} size={size} />;
}
