import type { TaxChoice } from '@/data/company/taxChoices';
import type { TaxComponent } from '@/data/documents/invoiceLine';
import type { Item } from '@/data/items/item';
import type { TaxCode } from '@/domain/gst/gstTerms';
import { type Decimal, sum } from '@/domain/money/decimal';
import { plainDecimal } from '@/domain/money/plainDecimal';
import { nonZero } from '../values/parseAmount';

/** The tax of a line: a tax group, a single tax rate, or none. */
interface TaxRef {
  readonly taxGroupId: string | null;
  readonly taxRateId: string | null;
}

/** The fields of a line that are filled when a tax is chosen. */
export interface LineTax extends TaxRef {
  readonly taxCode: TaxCode;
  readonly gstRate: string;
  /** Empty if there is no cess. */
  readonly cessRate: string;
  /** The taxes that this tax consists of. Null for a plain GST slab, for exempt items and for no tax. */
  readonly components: readonly TaxComponent[] | null;
}

type TaxedLine = Pick<LineTax, 'taxCode' | 'gstRate'> & Partial<LineTax>;

const noRef: TaxRef = { taxGroupId: null, taxRateId: null };

export const noTax: LineTax = { taxCode: 'none', gstRate: '0', cessRate: '', components: null, ...noRef };

const refOf = ({ kind, id }: TaxChoice): TaxRef =>
  kind === 'group' ? { taxGroupId: id, taxRateId: null } : { taxGroupId: null, taxRateId: id };

export const gstRateOfChoice = ({ parts }: TaxChoice): Decimal =>
  sum(parts.filter(({ kind }) => kind !== 'other').map(({ rate }) => rate));

/**
 * Whether the tax is a built-in GST slab. Such a tax is charged as CGST and SGST within a state, and as IGST between
 * states.
 */
export function isSlab({ system, exempt, kind, parts }: TaxChoice): boolean {
  if (!system || exempt) return false;
  const kinds = parts
    .map((part) => part.kind)
    .sort()
    .join();
  if (kind === 'rate') return kinds === 'igst';
  return kinds === 'cgst,sgst' && parts.every(({ rate }) => parts[0]?.rate.eq(rate));
}

export function lineTaxOf(choice: TaxChoice | null | undefined, intra: boolean): LineTax {
  if (!choice) return noTax;
  const tax = { ...noTax, ...refOf(choice), cessRate: choice.cessRate.isZero() ? '' : choice.cessRate.toString() };
  if (choice.exempt) return { ...tax, taxCode: 'exempt' };
  const gstRate = gstRateOfChoice(choice).toString();
  if (isSlab(choice)) return { ...tax, taxCode: intra ? 'gst' : 'igst', gstRate };
  const components = choice.parts;
  const has = (kind: string) => components.some((part) => part.kind === kind);
  if (has('cgst') || has('sgst')) return { ...tax, taxCode: 'gst', gstRate, components };
  return { ...tax, taxCode: has('igst') ? 'igst' : 'none', gstRate, components };
}

/**
 * Returns the item's tax from the tax list. If the list does not have the tax, e.g. because another device has deleted
 * it, the rate that is stored on the item itself applies. `intra` tells whether the supply stays within a state.
 */
export function taxOfItem(
  item: TaxRef & Pick<Item, 'gstRate' | 'cessRate'>,
  choices: readonly TaxChoice[],
  intra: boolean,
): LineTax {
  const choice = choices.find(({ id }) => id === (item.taxGroupId || item.taxRateId));
  const rate = choice ? null : nonZero(item.gstRate);
  if (!rate) return lineTaxOf(choice, intra);
  const cessRate = nonZero(item.cessRate)?.toFixed() ?? '';
  return { ...noTax, taxCode: intra ? 'gst' : 'igst', gstRate: rate.toFixed(), cessRate };
}

/** A text for comparing taxes. It is the same for CGST with SGST and for IGST. */
export function taxText({ taxCode, gstRate, cessRate, components }: TaxedLine): string {
  const levies = (components ?? []).map(({ kind, rate }) => `${kind} ${rate}`);
  const code = taxCode === 'igst' ? 'gst' : taxCode;
  return [code, Number(gstRate), Number(cessRate ?? 0), ...levies].join(' ');
}

/**
 * The tax that a line shows as selected. A GST slab is offered as two choices, one within a state and one between
 * states, so the right one is found by the line's tax code and rate.
 */
export function taxRefOf(line: TaxedLine, choices: readonly TaxChoice[]): TaxRef {
  const storedRef = { taxGroupId: line.taxGroupId ?? null, taxRateId: line.taxRateId ?? null };
  if (line.components?.length) return storedRef;
  if (line.taxCode === 'none') return noRef;
  const kind = line.taxCode === 'igst' ? 'rate' : 'group';
  const rate = plainDecimal(line.gstRate || '0');
  const choice = choices.find((each) =>
    line.taxCode === 'exempt' ? each.exempt : each.kind === kind && isSlab(each) && rate?.eq(gstRateOfChoice(each)),
  );
  return choice ? refOf(choice) : storedRef;
}

export function taxChoiceIdOf(line: TaxedLine, choices: readonly TaxChoice[]): string {
  const { taxGroupId, taxRateId } = taxRefOf(line, choices);
  return taxGroupId ?? taxRateId ?? '';
}

export const taxChoiceOptions = (
  choices: readonly TaxChoice[],
  noTaxLabel: string,
): { id: string; label: string }[] => [
  { id: '', label: noTaxLabel },
  ...choices.map(({ id, name }) => ({ id, label: name })),
];
