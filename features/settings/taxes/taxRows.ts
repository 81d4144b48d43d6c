import type { TaxChoice } from '@/data/company/taxChoices';
import type { TaxGroupMember, TaxRate } from '@/data/company/taxRepository';
import { Decimal } from '@/domain/money/decimal';

/** The tax types that a user can choose for a rate. */
export const taxRateTypes = ['other', 'sgst', 'cgst', 'igst'] as const;

export type TaxRateType = (typeof taxRateTypes)[number];

export interface TaxRateRow {
  readonly id: string;
  readonly name: string;
  readonly type: TaxRateType | '';
  readonly percent: string;
  /** Whether this is the group for exempt items, which is listed as a rate of 0. */
  readonly exempt: boolean;
}

export interface TaxGroupRow {
  readonly id: string;
  readonly name: string;
  readonly members: readonly { readonly id: string; readonly name: string }[];
}

/** The GST slab of a rate, e.g. 18% for SGST at 9%. */
const slabOf = ({ component, percent }: TaxRate) => (component === 'igst' ? percent : percent.times(2));
const placeInSlab = ({ component }: TaxRate) => ['igst', 'sgst', 'cgst'].indexOf(component);

/** Sorts the built-in rates by slab, followed by the company's own, oldest first. */
export function taxRateOrder(a: TaxRate, b: TaxRate): number {
  if (a.isSystem !== b.isSystem) return a.isSystem ? -1 : 1;
  if (a.isSystem) return slabOf(a).cmp(slabOf(b)) || placeInSlab(a) - placeInSlab(b);
  return (a.createdAt ?? '').localeCompare(b.createdAt ?? '') || a.name.localeCompare(b.name);
}

export function taxRateRows(rates: readonly TaxRate[], choices: readonly TaxChoice[]): TaxRateRow[] {
  const rows = [...rates].sort(taxRateOrder).flatMap(({ id, name, component, percent }): TaxRateRow[] => {
    const type = taxRateTypes.find((listed) => listed === component);
    return type ? [{ id, name, type, percent: percent.toFixed(), exempt: false }] : [];
  });
  const exempt = choices.find((choice) => choice.kind === 'group' && choice.exempt);
  return exempt ? [...rows, { id: exempt.id, name: exempt.name, type: '', percent: '0', exempt: true }] : rows;
}

/**
 * The tax groups with their members. `rates` must include the cess rates: otherwise a change of a group would remove
 * its cess.
 */
export function taxGroupRows(
  choices: readonly TaxChoice[],
  members: readonly TaxGroupMember[],
  rates: readonly TaxRate[],
): TaxGroupRow[] {
  const names = new Map(rates.map(({ id, name }) => [id, name]));
  return choices
    .filter(({ kind, exempt }) => kind === 'group' && !exempt)
    .map(({ id, name }) => {
      const rateIds = new Set(members.filter(({ groupId }) => groupId === id).map(({ rateId }) => rateId));
      const known = [...rateIds].filter((rateId) => names.has(rateId));
      return { id, name, members: known.map((rateId) => ({ id: rateId, name: names.get(rateId) ?? '' })) };
    });
}

/** Parses a percentage from 0 to 100 with up to three decimals. Returns null for any other text. */
export function parseTaxPercent(typed: string): Decimal | null {
  const text = typed.trim();
  return /^\d{1,3}(\.\d{1,3})?$/.test(text) && Number(text) <= 100 ? new Decimal(text) : null;
}
