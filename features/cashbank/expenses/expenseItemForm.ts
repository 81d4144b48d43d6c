/*
 * Converts an expense item between its stored shape and the text fields of an editing form, and
 * checks that form. The price is text while it is edited, and is parsed once for the check and
 * again for the fields to store. The two stored tax ids share one form field, so the way back
 * needs the list of tax choices to find out which kind of id was picked.
 */
import type { ExpenseItem, ExpenseItemFields } from '@/data/cashbank/expenseItemRepository';
import type { TaxChoice } from '@/data/company/taxChoices';
import { fixedString } from '@/domain/money/decimal';
import { isSlab, lineTaxOf } from '../../shared/documents/lineTax';
import type { FieldErrors } from '../../shared/editing/useForm';
import { amountOrZero, parseAmount } from '../../shared/values/parseAmount';
import { accountNameError } from '../chart/accountNames';

export interface ExpenseItemForm {
  readonly name: string;
  readonly hsnSac: string;
  readonly description: string;
  readonly price: string;
  readonly priceInclusive: boolean;
  /** Id of a tax rate or tax group. Empty for no tax. */
  readonly tax: string;
}

export const emptyExpenseItem = (name: string): ExpenseItemForm => ({
  name,
  hsnSac: '',
  description: '',
  price: '',
  priceInclusive: false,
  tax: '',
});

export function expenseItemToForm(item: ExpenseItem): ExpenseItemForm {
  const { name, hsnSac, description, price, priceInclusive, taxGroupId, taxRateId } = item;
  // A zero price is shown as an empty field, while 92.5 becomes "92.50".
  const priceText = price.isZero() ? '' : fixedString(price, 2);
  return { name, hsnSac, description, price: priceText, priceInclusive, tax: taxGroupId ?? taxRateId ?? '' };
}

export function validateExpenseItem(form: ExpenseItemForm): FieldErrors<ExpenseItemForm> {
  const name = accountNameError(form.name, 'exp_err_itemName');
  const price = parseAmount(form.price);
  // Spreading a falsy value adds no key, so a valid form gives an empty object. A price of "-1" is
  // refused, but zero passes.
  return { ...(name && { name }), ...((price === 'invalid' || price?.lt(0)) && { price: 'err_numberInvalid' }) };
}

export function expenseItemFields(form: ExpenseItemForm, choices: readonly TaxChoice[]): ExpenseItemFields {
  // An id that matches no choice leaves `choice` undefined, and then `betweenStates` is false.
  const choice = choices.find(({ id }) => id === form.tax);
  // The chosen rate tells whether the supply is between states: without a supplier, the place of supply is unknown.
  const betweenStates = choice?.kind === 'rate' && isSlab(choice);
  const { taxCode, taxGroupId, taxRateId } = lineTaxOf(choice, !betweenStates);
  return {
    name: form.name.trim(),
    hsnSac: form.hsnSac.trim(),
    description: form.description.trim(),
    price: amountOrZero(form.price),
    priceInclusive: form.priceInclusive,
    taxGroupId,
    taxRateId,
    taxCode,
  };
}
