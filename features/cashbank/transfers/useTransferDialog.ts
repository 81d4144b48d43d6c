import { useState } from 'react';
import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { BankRepository } from '@/data/cashbank/bankRepository';
import { readQuery } from '@/data/store/readQuery';
import { notPermitted, overtaken, refusal, type SaveResult } from '../../shared/editing/saveResult';
import { useRecordEditor } from '../../shared/editing/useRecordEditor';
import { useBankAccounts } from '../banks/useBankAccounts';
import { storedTransferView } from './storedTransferView';
import { useTransferAccess } from './transferAccess';
import {
  emptyTransferForm,
  type TransferForm,
  type TransferTarget,
  toTransferInput,
  transferToForm,
  updatedCash,
  validateTransfer,
} from './transferForm';
import { dialogKindOf, transferDialogTitle, transferKindOf } from './transferKinds';

/** The form for a transfer between cash and bank accounts, or for an adjustment of their balance. */
export function useTransferDialog(target: TransferTarget) {
  const { db, orgId, companyId, finalizer } = useCompanyData();
  const { accounts: banks, ...banksRead } = useBankAccounts();
  const [today] = useState(() => todayIso());
  const id = target.id ?? null;
  const saved = useRecordQuery(id === null ? null : BankRepository.transferQuery(id), BankRepository.mapTransfer);
  const kind = saved.data ? dialogKindOf(saved.data.kind) : target.kind;
  const cashQuery = kind === 'cash_adjust' ? BankRepository.cashBalanceQuery(companyId) : null;
  const cash = useRecordQuery(cashQuery, BankRepository.mapBalance);
  const allowed = useTransferAccess().can(transferKindOf(kind, true));

  // Returns an empty text for a bank account that was deleted meanwhile, so that the check asks for another one.
  const existingBank = (bankId: string) => (banks.some((bank) => bank.id === bankId) ? bankId : '');
  const check = (typed: TransferForm) =>
    validateTransfer(kind, { ...typed, fromBank: existingBank(typed.fromBank), toBank: existingBank(typed.toBank) });
  const editor = useRecordEditor({
    id,
    read: allReads(saved, banksRead),
    stored: saved.data && transferToForm(saved.data),
    blank: emptyTransferForm(target, today),
    check,
    refused: allowed ? null : notPermitted,
  });
  const { form } = editor.state;
  const bank = kind === 'bank_adjust' && banks.find(({ id }) => id === form.toBank);
  const [isOvertaken, setOvertaken] = useState(false);

  async function store(recordId: string | null) {
    const input = toTransferInput({ orgId, companyId }, kind, form);
    if (recordId === null) return { id: await finalizer.saveTransfer(input) };
    const filledFrom = form.version ? { version: form.version } : undefined;
    await finalizer.amendTransfer(recordId, input, { filledFrom });
    return { id: recordId };
  }

  return {
    ...editor.state,
    isLoading: editor.state.isLoading || banksRead.isLoading,
    kind,
    title: transferDialogTitle[kind],
    allowed,
    banks,
    /** The transfer as it is stored now, which may differ from the form. */
    stored: saved.data && storedTransferView(saved.data, banks),
    overtaken: isOvertaken
      ? {
          keepTyped: () => setOvertaken(false),
          async openAfresh() {
            const latest = await readQuery(db, BankRepository.transferQuery(`${id}`), BankRepository.mapTransfer);
            if (latest) editor.reset(transferToForm(latest));
            setOvertaken(false);
          },
        }
      : null,
    /** The new cash balance. Null unless cash is being adjusted and its balance is loaded. */
    updatedCashMinor: cashQuery && !cash.isLoading && !cash.error ? updatedCash(cash.data, form, saved.data) : null,
    /** The new balance of a bank account. Null unless an account is chosen for an adjustment. */
    updatedBankMinor: bank ? updatedCash(bank.balanceMinor, form, saved.data) : null,
    async save(): Promise<SaveResult> {
      const result = await editor.save(store);
      setOvertaken(result === overtaken);
      const sameBank = !result.ok && result.silent && check(form).toBank === 'xfer_err_sameBank';
      return sameBank ? refusal('xfer_err_sameBank') : result;
    },
  };
}

export type TransferDialog = ReturnType<typeof useTransferDialog>;
