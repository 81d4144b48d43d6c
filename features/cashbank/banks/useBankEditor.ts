import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useFirms, useMultiFirm } from '@/core/company/firms';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { changedColumns } from '@/core/forms/changedColumns';
import { useT } from '@/core/messages/useT';
import type { BankPrintFirms } from '@/data/cashbank/bankPrintFirms';
import { type BankAccount, BankRepository } from '@/data/cashbank/bankRepository';
import { BankPrint, type BankPrintKind, type BankPrintRow } from '@/domain/company/bankPrint';
import { changedOpening } from '../../shared/editing/changedOpening';
import { openingLocked, useOpeningLock } from '../../shared/editing/openingLock';
import { notPermitted, refusal, type SaveResult } from '../../shared/editing/saveResult';
import { useRecordEditor } from '../../shared/editing/useRecordEditor';
import {
  type BankEditorForm,
  bankToEditor,
  emptyBankEditor,
  hasBankDetails,
  openingMinor,
  validateBankEditor,
} from './bankForm';
import { useBankAccounts } from './useBankAccounts';

/** A firm whose documents would show the edited account instead of the account `from`. */
export interface BankPrintSwitch {
  readonly kind: BankPrintKind;
  readonly firmName: string;
  readonly from: BankAccount;
}

interface PrintChoice {
  readonly kind: BankPrintKind;
  readonly ids: readonly string[];
  /** Whether the choice also switches the print option on. */
  readonly tick: boolean;
}

/** The form and, for each print option, the chosen firms. */
type BankDraft = BankEditorForm & { readonly print: BankPrintFirms };

/** Stands for a new account, which has no id yet. */
const NEW_BANK = '__new__';

const bankPrintFlags = { upi_qr: 'printUpiQr', details: 'printDetails' } as const;

function firmsPrinting(rows: readonly BankPrintRow[], bankId: string): BankPrintFirms {
  const firms = (kind: BankPrintKind) =>
    rows.filter((row) => row.bankId === bankId && row.kind === kind).map(({ firmId }) => firmId);
  return { upi_qr: firms('upi_qr'), details: firms('details') };
}

const openingOf = (form: BankDraft) => ({ amountMinor: openingMinor(form), asOf: form.openingAsOf });

/** All fields of a new account, or the changed ones of a stored account. The opening balance is not included. */
function bankChanges(id: string | null, filled: BankDraft, typed: BankDraft) {
  const changes = id === null ? typed : changedColumns(filled, typed);
  const { print: _, openingAmount: _amount, openingAsOf: _asOf, ...fields } = changes;
  const prints = (['print', 'printUpiQr', 'printDetails'] as const).some((field) => field in changes);
  return { fields, ...(prints && { printFirms: typed.print, printFirmsFilled: filled.print }) };
}

export function useBankEditor({ id }: { readonly id: string | null }, today: string) {
  const t = useT();
  const { orgId, companyId, repos } = useCompanyData();
  const banks = useBankAccounts();
  const { accounts, printFirms, canManage } = banks;
  const { firms, inEffect } = useFirms();
  const multiFirm = useMultiFirm();
  const opening = useRecordQuery(id === null ? null : BankRepository.openingQuery(id), BankRepository.mapOpening);
  const bank = accounts.find((account) => account.id === id);
  const openingLock = useOpeningLock();
  const editor = useRecordEditor<BankDraft>({
    id,
    read: allReads(banks, opening),
    stored: bank ? { ...bankToEditor(bank, opening.data, today), print: firmsPrinting(printFirms, bank.id) } : null,
    blank: { ...emptyBankEditor(today), print: { upi_qr: [], details: [] } },
    check: (form, filled) => ({
      ...validateBankEditor(form),
      ...openingLocked(openingOf(filled), openingOf(form), openingLock),
    }),
    refused: canManage ? null : notPermitted,
  });
  const { form, set } = editor.state;
  const [showMore, setShowMore] = useState(false);
  // Once shown, the additional fields stay visible: clearing the last one must not remove the input that the user is
  // typing in.
  if (!showMore && hasBankDetails(form)) setShowMore(true);
  const [question, setQuestion] = useState<(PrintChoice & { switches: BankPrintSwitch[] }) | null>(null);

  function apply({ kind, ids, tick }: PrintChoice): 'applied' {
    const flag = tick && { [bankPrintFlags[kind]]: true };
    editor.update((draft) => ({ ...draft, ...flag, print: { ...draft.print, [kind]: ids } }));
    return 'applied';
  }

  function applyOrAsk(choice: PrintChoice): 'applied' | 'asking' {
    const { moves } = BankPrint.select(printFirms, accounts, id ?? NEW_BANK, choice.kind, choice.ids);
    const switches = moves.flatMap(({ kind, firmId, fromBankId }) => {
      const from = accounts.find((account) => account.id === fromBankId);
      return from ? [{ kind, firmName: firms.find((firm) => firm.id === firmId)?.name ?? '', from }] : [];
    });
    if (switches.length === 0) return apply(choice);
    setQuestion({ ...choice, switches });
    return 'asking';
  }

  function printOption(kind: BankPrintKind) {
    const ids = form.print[kind];
    // With Multi Firm off, new bills are of the default firm. An account that is only printed for another firm is not on
    // them.
    const isOnNewBills = multiFirm || ids.some((firmId) => firmId === inEffect?.id);
    return {
      on: form[bankPrintFlags[kind]] && isOnNewBills,
      ids,
      label: ids.length > 0 ? t('bank_selectFirmsCount', { n: ids.length }) : t('bank_selectFirms'),
    };
  }

  return {
    ...editor.state,
    isLoading: editor.state.isLoading || banks.isLoading,
    canManage,
    showMore,
    addMoreFields: () => setShowMore(true),

    async save(): Promise<SaveResult> {
      const result = await editor.save(async (id, filled) => {
        const opening = changedOpening(id === null ? null : openingOf(filled), openingOf(form));
        return { id: await repos.banks.save({ orgId, companyId, id, ...bankChanges(id, filled, form), opening }) };
      });
      // The error that an IFSC or a UPI id is missing belongs to no single input, so it is shown as a message.
      const { print: printError } = validateBankEditor(form);
      return !result.ok && result.silent && printError ? refusal(printError) : result;
    },

    print: {
      /** Whether the user can choose firms. Only if billing under several firms is switched on. */
      selectable: multiFirm,
      firms: firms.map((firm) => ({ id: firm.id, name: firm.name, isDefault: firm.id === inEffect?.id })),
      upiQr: printOption('upi_qr'),
      details: printOption('details'),
      setTick(kind: BankPrintKind, on: boolean): 'applied' | 'asking' {
        const flag = bankPrintFlags[kind];
        if (!multiFirm && inEffect) {
          // Bills of other firms keep this account.
          const others = form[flag] ? form.print[kind].filter((firmId) => firmId !== inEffect.id) : [];
          if (on) return applyOrAsk({ kind, ids: [...others, inEffect.id], tick: true });
          if (others.length > 0) return apply({ kind, ids: others, tick: false });
        }
        set(flag, on);
        return 'applied';
      },
      selectFirms: (kind: BankPrintKind, ids: readonly string[]) => applyOrAsk({ kind, ids, tick: false }),
      asking: question && { switches: question.switches, toName: form.name, toAccountNo: form.accountNo },
      confirmSwitch() {
        if (question) apply(question);
        setQuestion(null);
      },
      cancelSwitch: () => setQuestion(null),
    },
  };
}

export type BankEditor = ReturnType<typeof useBankEditor>;
