import { useT } from '@/core/messages/useT';
import type { Decimal } from '@/domain/money/decimal';
import { largerFirst } from '@/features/shared/values/quantities';
import { Chip } from '@/ui/controls/Chip';
import { Wrap } from '@/ui/page/Wrap';

export interface UnitFactorsProps {
  /** Code of the unit in which the stock is counted. */
  readonly base: string;
  readonly secondary: string;
  /** The suggestions, each as the number of secondary units in one base unit. */
  readonly factors: readonly Decimal[];
  readonly chosen?: Decimal | null;
  readonly disabled?: boolean;
  readonly onPick: (factor: Decimal) => void;
}

/** Suggests conversions between two units as chips, e.g. "1 BOX = 12 PCS". */
export function UnitFactors({ base, secondary, factors, chosen, disabled, onPick }: UnitFactorsProps) {
  const t = useT();
  return (
    <Wrap>
      {factors.map((factor) => (
        <Chip
          key={`${factor}`}
          on={chosen?.eq(factor) ?? false}
          disabled={disabled}
          label={t('items_conversionLine', largerFirst({ base, secondary, factor: factor.toFixed() }))}
          onPress={() => onPick(factor)}
        />
      ))}
    </Wrap>
  );
}
