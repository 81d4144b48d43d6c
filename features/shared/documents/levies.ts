import type { TaxChoice } from '@/data/company/taxChoices';
import type { InvoiceLine, TaxComponent } from '@/data/documents/invoiceLine';
import { type Decimal, quotient, sum, zero } from '@/domain/money/decimal';
import { roundToPaisa } from '@/domain/money/paise';
import { Rounding } from '@/domain/money/rounding';
import { groupedBy } from '@/domain/shared/groupedBy';

/** A tax on a bill that is no GST, such as a market's. */
export interface Levy {
  /** Absent when the line keeps none and the company has the tax no more. */
  readonly name?: string;
  /** In percent; null when the line's taxes cannot be read. */
  readonly rate: Decimal | null;
  readonly amount: Decimal;
}

type LeviedLine = Pick<InvoiceLine, 'components' | 'taxable' | 'other'>;

const isLevy = ({ kind }: TaxComponent) => kind === 'other';
const lacksName = (part: TaxComponent) => isLevy(part) && !part.name;

export const lacksLevyName = ({ components }: Pick<InvoiceLine, 'components'>): boolean =>
  components?.some(lacksName) === true;

/** Lines that an older version saved have levies without a name: these take today's. */
export const withLevyNames = (lines: readonly InvoiceLine[], choices: readonly TaxChoice[]): readonly InvoiceLine[] =>
  lines.map((line) => {
    if (!line.components || !lacksLevyName(line)) return line;
    const today = choices.find(({ id }) => id === (line.taxGroupId ?? line.taxRateId))?.parts ?? [];
    const nameOf = ({ rate }: TaxComponent) => today.find((part) => isLevy(part) && part.rate.eq(rate))?.name;
    return {
      ...line,
      components: line.components.map((part) => (lacksName(part) ? { ...part, name: nameOf(part) } : part)),
    };
  });

/** In percent, as far as the line was charged any. */
export const levyRateOf = ({ components, other }: LeviedLine): Decimal =>
  other.isZero() ? zero : sum((components ?? []).filter(isLevy).map(({ rate }) => rate));

function lineLevies({ components, taxable, other }: LeviedLine): Levy[] {
  if (other.isZero()) return [];
  const levies = (components ?? []).filter(isLevy);
  if (levies.length === 0) return [{ rate: null, amount: other }];
  return levies.map(({ name, rate }) => ({ name, rate, amount: quotient(taxable.times(rate), 100, Rounding.line) }));
}

/** What lines were charged of each levy, in whole paise. */
export function leviesOf(lines: readonly LeviedLine[]): Levy[] {
  const same = groupedBy(lines.flatMap(lineLevies), ({ name, rate }) => `${rate} ${name}`);
  let charged = zero;
  return same.map((parts) => {
    // The books round the levies as one sum. Rounded each by itself, two of them could print a paisa beside it.
    const before = roundToPaisa(charged);
    charged = charged.plus(sum(parts.map(({ amount }) => amount)));
    return { ...parts[0], amount: roundToPaisa(charged).minus(before) };
  });
}

/** "Mandi tax 2%"; a name that tells the rate itself is left as it is. */
export function levyText({ name, rate }: Pick<Levy, 'name' | 'rate'>, unnamed: string): string {
  const [text, percent] = [name || unnamed, rate && `${rate.toFixed()}%`];
  return percent && !text.split(/[^\d.%]+/).includes(percent) ? `${text} ${percent}` : text;
}
