import { notPermitted, type SaveRefusal } from '../../shared/editing/saveResult';

/** Why a ledger may be neither saved nor deleted. The app posts to a system ledger by its code and its group. */
export function ledgerRefusal(allowed: boolean, ledger: { readonly isSystem: boolean } | null): SaveRefusal | null {
  if (!allowed) return notPermitted;
  return ledger?.isSystem ? { ok: false, message: 'acc_system' } : null;
}
