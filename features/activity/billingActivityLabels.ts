import type { ActivityLabels } from '@/core/activity/activityChanges';
import { Transfer } from '@/domain/ledger/transfer';
import { isRealDay } from '@/domain/shared/dateShape';
import { transferRowLabel } from '../cashbank/transactions/txnText';
import { dmyDate } from '../shared/values/dmyDate';

/** The log writes days, and the kind of a transfer, as all lists do. */
export const billingActivityLabels: ActivityLabels = {
  formatValue(subject, field, value, t) {
    if (typeof value !== 'string') return null;
    if (isRealDay(value)) return dmyDate(value);
    return subject === 'transfer' && field === 'kind' && Transfer.isKind(value) ? t(transferRowLabel[value]) : null;
  },
};
