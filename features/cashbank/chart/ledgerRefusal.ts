import { notPermitted, type SaveRefusal } from '../../shared/editing/saveResult';

/**
 * Returns the error if the user may neither save nor delete a ledger. This includes system ledgers, because the app
 * itself posts to them.
 */
export function ledgerRefusal(allowed: boolean, ledger: { readonly isSystem: boolean } | null): SaveRefusal | null {
  if (!allowed) return notPermitted;
  return ledger?.isSystem ? { ok: false, message: 'acc_system' } : null;
}
