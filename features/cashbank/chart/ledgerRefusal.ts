import { notPermitted, type SaveRefusal } from '../../shared/editing/saveResult';

/**
 * Returns why a ledger can be neither saved nor deleted, or null if it can. A system ledger cannot, because the app
 * itself posts to it.
 */
export function ledgerRefusal(allowed: boolean, ledger: { readonly isSystem: boolean } | null): SaveRefusal | null {
  if (!allowed) return notPermitted;
  return ledger?.isSystem ? { ok: false, message: 'acc_system' } : null;
}
