import { useT } from '@/core/messages/useT';
import type { TypedFactor } from '@/features/items/editor/unitFactor';
import { Chip } from '@/ui/controls/Chip';
import { Wrap } from '@/ui/page/Wrap';

export interface UnitFactorsProps {
  /** The code of the unit in which the stock is counted. */
  readonly base: string;
  readonly second: string;
  readonly factors: readonly (TypedFactor & { readonly on?: boolean })[];
  readonly disabled?: boolean;
  readonly onPick: (factor: TypedFactor) => void;
}

/** What a number between two units may mean, to be tapped: "1 BOX = 12 PCS". */
export function UnitFactors({ base, second, factors, disabled, onPick }: UnitFactorsProps) {
  const t = useT();
  return (
    <Wrap>
      {factors.map(({ on = false, ...factor }) => {
        const [larger, smaller] = factor.factorTurned ? [second, base] : [base, second];
        const label = t('items_conversionLine', { base: larger, secondary: smaller, factor: factor.conversionFactor });
        return <Chip key={label} on={on} disabled={disabled} label={label} onPress={() => onPick(factor)} />;
      })}
    </Wrap>
  );
}
