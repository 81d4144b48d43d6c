import { useCallback, useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { allReads, useRecordQuery, useRepoQuery } from '@/core/company/useRepoQuery';
import { changedColumns } from '@/core/forms/changedColumns';
import { useT } from '@/core/messages/useT';
import { AccountInUseError, AccountRepository } from '@/data/cashbank/accountRepository';
import type { Row } from '@/data/store/database';
import { Perm } from '@/domain/company/permissions';
import { isRealDay } from '@/domain/shared/dateShape';
import { changedOpening } from '../../shared/editing/changedOpening';
import { openingLocked, useOpeningLock } from '../../shared/editing/openingLock';
import { attempt, type CommandResult, notPermitted } from '../../shared/editing/saveResult';
import { useRecordEditor } from '../../shared/editing/useRecordEditor';
import {
  type AccountEditorForm,
  accountToEditor,
  emptyAccountEditor,
  openingAmountMinor,
  validateAccountEditor,
} from './accountForm';
import { groupOptions, ledgerOptionsUnder } from './accountOptions';
import { ledgerRefusal } from './ledgerRefusal';
import { namedAccount, useNamedAccounts } from './systemAccounts';

/** Adds, changes or deletes a ledger. `today` is the default date of its opening balance. */
export function useAccountEditor({ id }: { readonly id: string | null }, today: string) {
  const t = useT();
  const { orgId, companyId, repos } = useCompanyData();
  const canManage = useCan(Perm.ledgerJournal);
  const all = AccountRepository.accountsQuery(companyId);
  const { data: stored, ...chart } = useRepoQuery(all, AccountRepository.mapAccounts);
  const accounts = useNamedAccounts(stored);
  const { data: enabled } = useRepoQuery(all, AccountRepository.mapGroupsEnabled);
  const { data: ids } = useRepoQuery(all, AccountRepository.mapAccountIds);
  const storedAccount = useRecordQuery(
    id === null ? null : AccountRepository.accountQuery(id),
    AccountRepository.mapAccountOrNull,
  );
  const account = storedAccount.data && namedAccount(storedAccount.data, t);
  const code = account?.code;
  const mapOpening = useCallback((rows: Row[]) => AccountRepository.mapOpening(rows, code ?? ''), [code]);
  const opening = useRecordQuery(account && AccountRepository.openingLinesQuery(account.id), mapOpening);
  const openingLock = useOpeningLock();
  // The date is only validated if there is an amount, so it may be invalid here.
  const openingOf = (typed: AccountEditorForm) => ({
    side: typed.openingSide,
    amountMinor: openingAmountMinor(typed),
    asOf: isRealDay(typed.openingAsOf) ? typed.openingAsOf : today,
  });
  const editor = useRecordEditor({
    id,
    read: allReads(storedAccount, opening, chart),
    stored: account && accountToEditor(account, opening.data, today),
    blank: emptyAccountEditor(today),
    check: (form, filled) => ({
      ...validateAccountEditor(form),
      ...openingLocked(openingOf(filled), openingOf(form), openingLock),
    }),
    refused: ledgerRefusal(canManage, account),
  });
  const { form } = editor.state;
  const groups = useMemo(() => groupOptions(accounts, enabled), [accounts, enabled]);
  const ledgerOptions = useMemo(
    () => ledgerOptionsUnder(accounts, form.groupCode, code),
    [accounts, form.groupCode, code],
  );

  async function store(recordId: string | null, filled: AccountEditorForm) {
    // While "sub-account" is off, the parent stays in the form in case the user switches it on again, but it is not
    // saved.
    const typed = form.isSubAccount ? form : { ...form, parentLedgerCode: '' };
    const changes = recordId === null ? typed : changedColumns(filled, typed, [['groupCode', 'parentLedgerCode']]);
    const { name, groupCode, parentLedgerCode, displayCode } = changes;
    const type = groups.find((group) => group.code === groupCode)?.type;
    const fields = { name, type, groupCode, parentLedgerCode, displayCode };
    const balance = changedOpening(recordId === null ? null : openingOf(filled), openingOf(form));
    return { id: await repos.accounts.save({ orgId, companyId, id: recordId, fields, opening: balance }) };
  }

  return {
    ...editor.state,
    canManage,
    system: account?.isSystem ?? false,
    groups,
    ledgerOptions,
    set<Field extends keyof AccountEditorForm>(field: Field, value: AccountEditorForm[Field]) {
      // A new group clears the parent ledger, since a ledger and its parent must be in the same group.
      if (field === 'groupCode')
        editor.changeControl(field, (last) => ({ ...last, [field]: value, parentLedgerCode: '' }));
      else editor.state.set(field, value);
    },
    setSubAccount: (on: boolean) => editor.state.set('isSubAccount', on),
    save: () => editor.save(store),
    remove: () =>
      editor.remove(
        (accountId) => repos.accounts.delete(accountId),
        (error) => (error instanceof AccountInUseError ? 'acc_err_deleteInUse' : null),
      ),
    async enableGroup(groupCode: string): Promise<CommandResult> {
      const groupId = ids.get(groupCode);
      if (!canManage) return notPermitted;
      if (groupId === undefined) return { ok: false, message: 'err_unknown' };
      return attempt(() => repos.accounts.setGroupEnabled(groupId, true));
    },
  };
}

export type AccountEditor = ReturnType<typeof useAccountEditor>;
