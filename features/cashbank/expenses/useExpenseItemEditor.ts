/*
 * Edits an expense item through the shared record editor, with the tax choices loaded beside it. A
 * save turns the form into columns, writes them and hands the complete item back to the caller.
 * The choices belong to the read state of the editor, since a tax id cannot be turned into columns
 * without them.
 */
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { allReads, useRecordQuery, useRepoQuery } from '@/core/company/useRepoQuery';
import { changedColumns } from '@/core/forms/changedColumns';
import { useT } from '@/core/messages/useT';
import { type ExpenseItemFields, ExpenseItemRepository } from '@/data/cashbank/expenseItemRepository';
import { TaxRepository } from '@/data/company/taxRepository';
import { Perm } from '@/domain/company/permissions';
import { taxChoiceOptions } from '../../shared/documents/lineTax';
import { notPermitted } from '../../shared/editing/saveResult';
import { useRecordEditor } from '../../shared/editing/useRecordEditor';
import { emptyExpenseItem, expenseItemFields, expenseItemToForm, validateExpenseItem } from './expenseItemForm';

export type SavedExpenseItem = ExpenseItemFields & { readonly id: string };

/**
 * Columns whose values only make sense in combination. A price of 118 is another amount once
 * `priceInclusive` changes, and all three tax columns come from one form field.
 */
const together = [
  ['price', 'priceInclusive'],
  ['taxGroupId', 'taxRateId', 'taxCode'],
] as const;

/**
 * Adds or changes an expense item. `name` is the initial name of a new item, e.g. the text that the user searched for.
 */
export function useExpenseItemEditor({ id, name = '' }: { readonly id: string | null; readonly name?: string }) {
  const t = useT();
  const { orgId, companyId, repos } = useCompanyData();
  const canManage = useCan(Perm.expensesWrite);
  const choices = useRepoQuery(TaxRepository.choicesQuery(companyId), TaxRepository.mapChoices);
  const item = useRecordQuery(id === null ? null : ExpenseItemRepository.itemQuery(id), ExpenseItemRepository.mapOne);
  const editor = useRecordEditor({
    id,
    read: allReads(item, choices),
    stored: item.data && expenseItemToForm(item.data),
    blank: emptyExpenseItem(name),
    check: validateExpenseItem,
    refused: canManage ? null : notPermitted,
  });

  return {
    ...editor.state,
    canManage,
    taxOptions: taxChoiceOptions(choices.data, t('sales_taxNone')),
    save: () =>
      editor.save(async (recordId, filled) => {
        // Both the current and the first values go through the same conversion, so that spaces
        // around a name do not count as a change.
        const fields = expenseItemFields(editor.state.form, choices.data);
        const before = expenseItemFields(filled, choices.data);
        const changes = recordId === null ? fields : changedColumns(before, fields, together);
        const saved = await repos.expenseItems.save({ orgId, companyId, id: recordId, fields: changes });
        // Returns all fields and not just `changes`, so that the caller can use the item without
        // reading it again.
        return { id: saved, item: { ...fields, id: saved } };
      }),
  };
}
