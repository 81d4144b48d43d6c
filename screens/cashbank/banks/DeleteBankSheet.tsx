/*
 * Asks before a bank account is deleted, binding the account's id to `remove` for the shared
 * delete sheet.
 */
import type { BankAccountRow } from '@/features/cashbank/banks/useBankAccounts';
import type { CommandResult } from '@/features/shared/editing/saveResult';
import { AskToDeleteSheet } from '../AskToDeleteSheet';

export interface DeleteBankSheetProps {
  /**
   * Null while no account is chosen; the shared sheet then gets null as its `remove` too.
   */
  readonly bank: BankAccountRow | null;
  readonly remove: (id: string) => Promise<CommandResult>;
  readonly onClose: () => void;
}

export function DeleteBankSheet({ bank, remove, onClose }: DeleteBankSheetProps) {
  return (
    <AskToDeleteSheet
      title="bank_deleteTitle"
      body="bank_deleteBody"
      confirm="bank_deleteYes"
      deleted="bank_deleted"
      recordId={bank?.id}
      remove={bank && (() => remove(bank.id))}
      onClose={onClose}
    />
  );
}
