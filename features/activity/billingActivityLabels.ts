import type { ActivityLabels } from '@/core/activity/activityChanges';
import { Transfer } from '@/domain/ledger/transfer';
import { transferRowLabel } from '../cashbank/transactions/txnText';
import { dmyDate } from '../shared/values/dmyDate';

/** The log writes a transfer's day and kind as the lists of cash and bank do. */
export const billingActivityLabels: ActivityLabels = {
  formatValue(subject, field, value, t) {
    if (typeof value !== 'string') return null;
    if (field === 'transfer_date') return dmyDate(value);
    return subject === 'transfer' && field === 'kind' && Transfer.isKind(value) ? t(transferRowLabel[value]) : null;
  },
};
