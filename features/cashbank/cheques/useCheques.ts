import { useMemo, useState } from 'react';
import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { refusalCode } from '@/core/messages/refusals';
import { type Cheque, ChequeRepository } from '@/data/cashbank/chequeRepository';
import type { CashTransferInput } from '@/data/finalizer/transfers/transferInput';
import { Perm } from '@/domain/company/permissions';
import { attempt, type CommandResult, notPermitted } from '../../shared/editing/saveResult';
import { useBankAccounts } from '../banks/useBankAccounts';
import { transferDateError } from '../transfers/transferForm';
import { keyOf } from './chequeText';
import { usePostDatedCheques } from './postDatedCheques';

export type { Cheque };

interface ChequeTransferForm {
  /** The cheque that is being deposited or withdrawn. */
  readonly open: Cheque | null;
  /** A bank account; empty for cash. */
  readonly account: string;
  readonly date: string;
  readonly description: string;
}

/** Another device was faster. */
const chequeFailure = (error: unknown) =>
  refusalCode(error) === 'cheque_closed' ? 'rejectionReason_cheque_closed' : null;

const closed: ChequeTransferForm = { open: null, account: '', date: '', description: '' };

function searchCheques(cheques: readonly Cheque[], search: string): readonly Cheque[] {
  const text = search.trim().toLowerCase();
  if (text === '') return cheques;
  return cheques.filter(({ partyName, reference, number }) =>
    [partyName, reference, number].some((field) => field.toLowerCase().includes(text)),
  );
}

function closingTransfer(cheque: Cheque, form: ChequeTransferForm): Omit<CashTransferInput, 'orgId' | 'companyId'> {
  const { sourceId, rowId, amountMinor, direction } = cheque;
  const bank = form.account || null;
  const move =
    direction === 'in'
      ? ({ kind: 'cheque_deposit', fromBankAccountId: null, toBankAccountId: bank } as const)
      : ({ kind: 'cheque_withdraw', fromBankAccountId: bank, toBankAccountId: null } as const);
  return { ...move, amountMinor, date: form.date, description: form.description, cheque: { sourceId, rowId } };
}

/** The cheques taken and given: each waits until it is deposited or withdrawn, and can be opened again. */
export function useCheques() {
  const { orgId, companyId, finalizer } = useCompanyData();
  const canAct = useCan(Perm.cashbankTransfer);
  const { accounts: banks, ...banksRead } = useBankAccounts();
  const postDated = usePostDatedCheques();
  const all = useRepoQuery(ChequeRepository.chequesQuery(companyId), ChequeRepository.mapCheques);
  const [search, setSearch] = useState('');
  const cheques = useMemo(() => searchCheques(all.data, search), [all.data, search]);
  const [form, setForm] = useState(closed);
  const [target, setTarget] = useState<Cheque | null>(null);
  const setter = (field: 'account' | 'date' | 'description') => (text: string) =>
    setForm((last) => ({ ...last, [field]: text }));

  async function save(): Promise<CommandResult> {
    const { open, account } = form;
    if (!open) return { ok: false, message: 'err_unknown' };
    if (!canAct) return notPermitted;
    const bankGone = account !== '' && !banks.some(({ id }) => id === account);
    const message = bankGone ? 'xfer_err_bank' : transferDateError(form.date);
    if (message) return { ok: false, message };
    const input = { orgId, companyId, ...closingTransfer(open, form) };
    const result = await attempt(async () => void (await finalizer.saveTransfer(input)), chequeFailure);
    if (result.ok) setForm(closed);
    return result;
  }

  async function confirm(): Promise<CommandResult> {
    const transferId = target?.transferId;
    if (!transferId) return { ok: false, message: 'err_unknown' };
    if (!canAct) return notPermitted;
    const result = await attempt(() => finalizer.deleteTransfer(transferId), chequeFailure);
    if (result.ok) setTarget(null);
    return result;
  }

  return {
    isLoading: all.isLoading,
    error: all.error,
    retry: all.retry,
    canAct,
    banks,
    cheques,
    postDated,
    empty: all.data.length === 0,
    search,
    setSearch,
    keyOf,
    transfer: {
      ...form,
      /** With the bank accounts unread, cash would seem the only place for the money. */
      readError: banksRead.error,
      retry: banksRead.retry,
      start: (cheque: Cheque) => setForm({ ...closed, open: cheque, date: todayIso() }),
      close: () => setForm(closed),
      setAccount: setter('account'),
      setDate: setter('date'),
      setDescription: setter('description'),
      save,
    },
    reopen: { target, ask: (cheque: Cheque) => setTarget(cheque), close: () => setTarget(null), confirm },
  };
}

export type ChequesModel = ReturnType<typeof useCheques>;
