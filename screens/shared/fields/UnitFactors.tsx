import { useT } from '@/core/messages/useT';
import type { Decimal } from '@/domain/money/decimal';
import { largerFirst } from '@/features/shared/values/quantities';
import { Chip } from '@/ui/controls/Chip';
import { Wrap } from '@/ui/page/Wrap';

export interface UnitFactorsProps {
  /** The code of the unit in which the stock is counted. */
  readonly base: string;
  readonly secondary: string;
  /** Secondary units in one base unit. */
  readonly factors: readonly Decimal[];
  readonly chosen?: Decimal | null;
  readonly disabled?: boolean;
  readonly onPick: (factor: Decimal) => void;
}

/** What a number between two units may mean, to be tapped: "1 BOX = 12 PCS". */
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
