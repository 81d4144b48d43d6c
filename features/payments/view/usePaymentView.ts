import { useMemo } from 'react';
import { usePermissions } from '@/core/company/permissions';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { PartyRepository } from '@/data/parties/partyRepository';
import { linksQuery, mapLinks } from '@/data/payments/allocations';
import { mapPaymentOrNull, paymentQuery } from '@/data/payments/payment';
import { Perm } from '@/domain/company/permissions';
import { useRecordHistory } from '../../activity/billingActivity';
import { useBankAccounts } from '../../cashbank/banks/useBankAccounts';
import { maySeeSettledBills } from '../../shared/documents/docFamily';
import { useLockedDay } from '../../shared/editing/lockedDay';
import { type PaymentActionsOptions, usePaymentActions } from '../usePaymentActions';
import { paymentViewRecord } from './paymentViewRecord';

export type PaymentViewModel = ReturnType<typeof usePaymentView>;

/** The data of a payment's page, and the actions that the user may take. No payment is read if `id` is null. */
export function usePaymentView(id: string | null, { navigate }: Pick<PaymentActionsOptions, 'navigate'> = {}) {
  const stored = useRecordQuery(id ? paymentQuery(id) : null, mapPaymentOrNull);
  const payment = stored.data;
  const links = useRecordQuery(id ? linksQuery(id) : null, mapLinks);
  const party = useRecordQuery(
    payment?.partyId ? PartyRepository.partyQuery(payment.partyId) : null,
    PartyRepository.mapPartyOrNull,
  );
  const { accounts } = useBankAccounts();
  const actions = usePaymentActions({ kind: payment?.kind, navigate });
  const history = useRecordHistory(id);
  const read = allReads(stored, links, party);
  // The page waits for the links. Without them the whole payment would show as unused.
  const isLoaded = !read.isLoading && !read.error;
  const { can } = usePermissions();
  const showsTotals = can(Perm.costView) || payment?.kind !== 'out';
  const showsBills = maySeeSettledBills(can, payment?.kind ?? 'in');
  const view = useMemo(() => {
    if (!isLoaded || !payment) return null;
    const record = paymentViewRecord(payment, links.data, party.data, accounts, showsTotals);
    return showsBills ? record : { ...record, links: [] };
  }, [isLoaded, payment, links.data, party.data, accounts, showsTotals, showsBills]);

  const cancelled = payment?.status === 'cancelled';
  const isInEffect = payment !== null && !cancelled;
  const lockedDay = useLockedDay()(isInEffect ? payment.payDate : null);
  const changeable = isInEffect && !lockedDay;
  const prints = can(Perm.print) && payment !== null;
  const { canAmend, canCancel, canLink } = actions.access;
  return {
    ...read,
    notFound: id !== null && isLoaded && !payment,
    payment,
    view,
    showsBills,
    status: view?.status ?? null,
    pending: payment?.syncStatus === 'pending',
    cancelled,
    /** The message that the payment is in a locked period. Null if it is not, or if it was cancelled. */
    lockedDay,
    can: {
      edit: changeable && canAmend,
      cancel: changeable && canCancel,
      delete: changeable && canCancel,
      unlink: isInEffect && canLink,
      print: prints,
      share: prints,
    },
    actions,
    history,
  };
}
