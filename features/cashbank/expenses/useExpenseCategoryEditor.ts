/*
 * Edits an expense category, which is stored as a ledger account of the type "expense". The
 * account is read by its id and reduced to a name and an expense type for the shared record
 * editor, which checks the form and then runs the callbacks that write to the repository. The
 * expense type is not stored itself: it is derived from the group code on reading and turned back
 * into one on saving.
 */
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { changedColumns } from '@/core/forms/changedColumns';
import { AccountInUseError, AccountRepository } from '@/data/cashbank/accountRepository';
import { Perm } from '@/domain/company/permissions';
import { useRecordEditor } from '../../shared/editing/useRecordEditor';
import { ledgerRefusal } from '../chart/ledgerRefusal';
import { ExpenseGroups, emptyExpenseCategory, expenseTypeOf, validateExpenseCategory } from './expenseCategories';

/** Adds, renames, moves and deletes an expense category. `id` is the id of its ledger. */
export function useExpenseCategoryEditor({ id }: { readonly id: string | null }) {
  const { orgId, companyId, repos } = useCompanyData();
  const canManage = useCan(Perm.expensesWrite);
  const query = id === null ? null : AccountRepository.accountQuery(id);
  const read = useRecordQuery(query, AccountRepository.mapAccountOrNull);
  const account = read.data;
  const editor = useRecordEditor({
    id,
    read,
    stored: account && { name: account.name, expenseType: expenseTypeOf(account.groupCode) },
    blank: emptyExpenseCategory(),
    check: validateExpenseCategory,
    refused: ledgerRefusal(canManage, account),
  });
  const { form } = editor.state;

  return {
    ...editor.state,
    canManage,
    system: account?.isSystem ?? false,
    save: () =>
      editor.save(async (recordId, filled) => {
        // A new category sends both fields, an existing one only what differs from the values
        // first filled in. If only the name has changed, `expenseType` is undefined, and so is
        // `groupCode`.
        const { name, expenseType } = recordId === null ? form : changedColumns(filled, form);
        const fields = { name, type: 'expense', groupCode: expenseType && ExpenseGroups[expenseType] };
        const saved = await repos.accounts.save({ orgId, companyId, id: recordId, fields });
        // An existing category keeps its code even if it moves to another group. For a new one,
        // the saved id is given as the code.
        return { id: saved, code: account?.code ?? saved };
      }),
    remove: () =>
      editor.remove(
        (accountId) => repos.accounts.delete(accountId),
        (error) => (error instanceof AccountInUseError ? 'exp_err_categoryInUse' : null),
      ),
  };
}
