import { useMemo } from 'react';
import { usePermissions } from '@/core/company/permissions';
import type { PaymentKind } from '@/data/payments/payment';
import { Perm } from '@/domain/company/permissions';
import { useSaleSettings } from '../shared/documents/saleSettings';

/** What the user may do with payments of one kind. */
export interface PaymentAccess {
  readonly kind: PaymentKind;
  readonly canCreate: boolean;
  readonly canAmend: boolean;
  /** Whether the user may cancel and delete payments. */
  readonly canCancel: boolean;
  /** Whether the user may change which bills a stored payment settles. */
  readonly canLink: boolean;
  /** Payments before this day are locked. Empty if none are. */
  readonly lockBefore: string;
}

const rights = {
  in: { create: Perm.paymentsIn, amend: Perm.salesAmend, cancel: Perm.salesCancel },
  out: { create: Perm.paymentsOut, amend: Perm.purchasesAmend, cancel: Perm.purchasesCancel },
} as const;

export function usePaymentAccess(kind: PaymentKind = 'in'): PaymentAccess {
  const { can } = usePermissions();
  const { lockBefore } = useSaleSettings();
  return useMemo(() => {
    const { create, amend, cancel } = rights[kind];
    const canCreate = can(create);
    return { kind, canCreate, canAmend: can(amend), canCancel: can(cancel), canLink: canCreate, lockBefore };
  }, [kind, can, lockBefore]);
}
