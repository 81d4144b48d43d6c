import { useMemo, useState } from 'react';
import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { refusalCode } from '@/core/messages/refusals';
import { type Cheque, ChequeRepository } from '@/data/cashbank/chequeRepository';
import type { CashTransferInput } from '@/data/finalizer/transfers/transferInput';
import { Perm } from '@/domain/company/permissions';
import { attempt, type CommandResult, notPermitted, silentRefusal } from '../../shared/editing/saveResult';
import { dmyDate } from '../../shared/values/dmyDate';
import { useBankAccounts } from '../banks/useBankAccounts';
import { transferDateError } from '../transfers/transferForm';
import { keyOf } from './chequeText';
import { usePostDatedCheques } from './postDatedCheques';

export type { Cheque };

interface ChequeTransferForm {
  /** The cheque that is being deposited or withdrawn. Null while the form is closed. */
  readonly open: Cheque | null;
  /** Id of the bank account. Empty for cash; null until the user chooses one. */
  readonly account: string | null;
  readonly date: string;
  readonly description: string;
}

/** The message if the cheque was deposited or withdrawn meanwhile, e.g. on another device. */
const chequeFailure = (error: unknown) =>
  refusalCode(error) === 'cheque_closed' ? 'rejectionReason_cheque_closed' : null;

const closed: ChequeTransferForm = { open: null, account: null, date: '', description: '' };

function searchCheques(cheques: readonly Cheque[], search: string): readonly Cheque[] {
  const text = search.trim().toLowerCase();
  if (text === '') return cheques;
  return cheques.filter(({ partyName, reference, number }) =>
    [partyName, reference, number].some((field) => field.toLowerCase().includes(text)),
  );
}

/** Asks whether to continue, because the cheque's date is after its deposit or withdrawal. */
interface EarlyQuestion {
  readonly chequeDate: string;
  readonly date: string;
  readonly answer: (goOn: boolean) => void;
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

/** Cheques received and given. If the record `initialRecordId` has cheques, only these are listed at first. */
export function useCheques(initialRecordId?: string) {
  const { orgId, companyId, finalizer } = useCompanyData();
  const canAct = useCan(Perm.cashbankTransfer);
  const { accounts: banks, ...banksRead } = useBankAccounts();
  const postDated = usePostDatedCheques();
  const all = useRepoQuery(ChequeRepository.chequesQuery(companyId), ChequeRepository.mapCheques);
  const [search, setSearch] = useState('');
  const [recordId, setRecordId] = useState(initialRecordId ?? null);
  const cheques = useMemo(() => {
    const matching = recordId
      ? all.data.filter(({ sourceId, lastTransferId }) => [sourceId, lastTransferId].includes(recordId))
      : [];
    return searchCheques(matching.length > 0 ? matching : all.data, search);
  }, [all.data, recordId, search]);
  const [form, setForm] = useState(closed);
  const [target, setTarget] = useState<Cheque | null>(null);
  const setter = (field: 'account' | 'date' | 'description') => (text: string) =>
    setForm((last) => ({ ...last, [field]: text }));

  /** A bank account is the default, since cheques are rarely exchanged for cash. */
  const account = form.account ?? banks[0]?.id ?? '';
  const [early, setEarly] = useState<EarlyQuestion | null>(null);

  /**
   * Returns whether to continue. Asks the user if the cheque would be deposited or withdrawn before the date on it,
   * since no bank accepts it earlier.
   */
  const confirmEarly = ({ chequeDate }: Cheque, date: string) =>
    chequeDate <= date ||
    new Promise<boolean>((resolve) => {
      const answer = (goOn: boolean) => {
        setEarly(null);
        resolve(goOn);
      };
      setEarly({ chequeDate: dmyDate(chequeDate), date: dmyDate(date), answer });
    });

  async function save(): Promise<CommandResult> {
    const { open } = form;
    if (!open) return { ok: false, message: 'err_unknown' };
    if (!canAct) return notPermitted;
    const bankGone = account !== '' && !banks.some(({ id }) => id === account);
    const message = bankGone ? 'xfer_err_bank' : transferDateError(form.date);
    if (message) return { ok: false, message };
    if (!(await confirmEarly(open, form.date))) return silentRefusal;
    const input = { orgId, companyId, ...closingTransfer(open, { ...form, account }) };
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
    ofOne: recordId !== null,
    showAll() {
      setRecordId(null);
      setSearch('');
    },
    keyOf,
    transfer: {
      ...form,
      account,
      early,
      /** The error if the bank accounts could not be read. Without it, cash would seem to be the only choice. */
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
