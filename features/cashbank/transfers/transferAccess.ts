import { useMemo } from 'react';
import { usePermissions } from '@/core/company/permissions';
import { Perm } from '@/domain/company/permissions';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { Transfer } from '@/domain/ledger/transfer';

/** Returns the permission needed to delete a payment or a document, or null for any other kind of row. */
export function documentDeletePerm(kind: string): string | null {
  if (kind === 'payment_in') return Perm.salesCancel;
  if (kind === 'payment_out') return Perm.purchasesCancel;
  return DocTypeSpecs.find(kind)?.cancelPerm ?? null;
}

export interface TransferAccess {
  readonly transfer: boolean;
  readonly adjust: boolean;
  readonly any: boolean;
  /** Whether the user has the permission for transfers of this stored kind. */
  readonly can: (kind: string) => boolean;
  readonly deleteDoc: (kind: string) => boolean;
}

export function transferAccess(holds: (permission: string) => boolean): TransferAccess {
  const [transfer, adjust] = [holds(Perm.cashbankTransfer), holds(Perm.cashbankAdjust)];
  return {
    transfer,
    adjust,
    any: transfer || adjust,
    can: (kind) => (Transfer.isKind(kind) && Transfer.isAdjustment(kind) ? adjust : transfer),
    deleteDoc(kind) {
      const permission = documentDeletePerm(kind);
      return permission !== null && holds(permission);
    },
  };
}

export function useTransferAccess(): TransferAccess {
  const { can } = usePermissions();
  return useMemo(() => transferAccess(can), [can]);
}
