import type { TaxChoice } from '@/data/company/taxChoices';
import type { InvoiceLine, TaxComponent } from '@/data/documents/invoiceLine';
import { type Decimal, quotient, sum, zero } from '@/domain/money/decimal';
import { roundToPaisa } from '@/domain/money/paise';
import { Rounding } from '@/domain/money/rounding';
import { groupedBy } from '@/domain/shared/groupedBy';

/** A tax on a bill that is not part of GST, such as a market fee. */
export interface Levy {
  /** Absent if unknown. */
  readonly name?: string;
  /** In percent. Null if unknown. */
  readonly rate: Decimal | null;
  readonly amount: Decimal;
}

type LeviedLine = Pick<InvoiceLine, 'components' | 'taxable' | 'other'>;

const isLevy = ({ kind }: TaxComponent) => kind === 'other';
const lacksName = (part: TaxComponent) => isLevy(part) && !part.name;

export const lacksLevyName = ({ components }: Pick<InvoiceLine, 'components'>): boolean =>
  components?.some(lacksName) === true;

/**
 * Adds the current names of the company's taxes to levies without a name. Only lines that an older version of the app
 * saved have such levies.
 */
export const withLevyNames = (lines: readonly InvoiceLine[], choices: readonly TaxChoice[]): readonly InvoiceLine[] =>
  lines.map((line) => {
    if (!line.components || !lacksLevyName(line)) return line;
    const currentParts = choices.find(({ id }) => id === (line.taxGroupId ?? line.taxRateId))?.parts ?? [];
    const nameOf = ({ rate }: TaxComponent) => currentParts.find((part) => isLevy(part) && part.rate.eq(rate))?.name;
    return {
      ...line,
      components: line.components.map((part) => (lacksName(part) ? { ...part, name: nameOf(part) } : part)),
    };
  });

/** The levies of a line in percent. 0 if none was charged. */
export const levyRateOf = ({ components, other }: LeviedLine): Decimal =>
  other.isZero() ? zero : sum((components ?? []).filter(isLevy).map(({ rate }) => rate));

function lineLevies({ components, taxable, other }: LeviedLine): Levy[] {
  if (other.isZero()) return [];
  const levies = (components ?? []).filter(isLevy);
  if (levies.length === 0) return [{ rate: null, amount: other }];
  return levies.map(({ name, rate }) => ({ name, rate, amount: quotient(taxable.times(rate), 100, Rounding.line) }));
}

/** The total of each levy on these lines, in whole paise. */
export function leviesOf(lines: readonly LeviedLine[]): Levy[] {
  const groups = groupedBy(lines.flatMap(lineLevies), ({ name, rate }) => `${rate} ${name}`);
  let charged = zero;
  return groups.map((parts) => {
    // Rounds the running total instead of each levy, because the books round the sum of all levies. Levies rounded by
    // themselves could add up to a paisa more or less.
    const before = roundToPaisa(charged);
    charged = charged.plus(sum(parts.map(({ amount }) => amount)));
    return { ...parts[0], amount: roundToPaisa(charged).minus(before) };
  });
}

/** E.g. "Mandi tax 2%". The rate is not added if the name already contains it. */
export function levyText({ name, rate }: Pick<Levy, 'name' | 'rate'>, unnamed: string): string {
  const [text, percent] = [name || unnamed, rate && `${rate.toFixed()}%`];
  return percent && !text.split(/[^\d.%]+/).includes(percent) ? `${text} ${percent}` : text;
}
