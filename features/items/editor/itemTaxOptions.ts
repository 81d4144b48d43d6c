import type { TaxChoice } from '@/data/company/taxChoices';
import { TaxRepository } from '@/data/company/taxRepository';
import type { Row } from '@/data/store/database';
import { gstRateOfChoice } from '../../shared/documents/lineTax';
import type { ItemForm } from './itemForm';

const optionOf = (choice: TaxChoice) => ({
  id: choice.id,
  name: choice.name,
  exempt: choice.exempt,
  isRate: choice.kind === 'rate',
  gstRate: gstRateOfChoice(choice),
  cessRate: choice.cessRate,
  /** E.g. "CGST@9% + SGST@9%". */
  components: choice.parts.map(({ kind, rate }) => `${kind.toUpperCase()}@${rate.toFixed()}%`).join(' + '),
});

type ItemTaxOption = ReturnType<typeof optionOf>;

export const mapItemTaxOptions = (rows: readonly Row[]): ItemTaxOption[] =>
  TaxRepository.mapChoices(rows).map(optionOf);

export const withItemTax = (form: ItemForm, option: ItemTaxOption | undefined): ItemForm => ({
  ...form,
  taxGroupId: option?.id ?? null,
  taxIsRate: option?.isRate ?? false,
  gstRate: option?.gstRate.toFixed() ?? '0',
  cessRate: option?.cessRate.toFixed() ?? '0',
});
