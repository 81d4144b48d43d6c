import type { PlainMessageId } from '@/core/messages/useT';

const ACCOUNT_NAME_MAX = 120;

/** The error in the name of a ledger, an expense category or an expense item. */
export function accountNameError(name: string, whenEmpty: PlainMessageId): PlainMessageId | undefined {
  const { length } = name.trim();
  if (length === 0) return whenEmpty;
  return length > ACCOUNT_NAME_MAX ? 'acc_err_nameTooLong' : undefined;
}

export const byName = (a: { readonly name: string }, b: { readonly name: string }): number =>
  a.name.toLowerCase().localeCompare(b.name.toLowerCase());
