import type { ActivityLabels } from '@/core/activity/activityChanges';
import { settingOptionId } from '@/core/settings/settingLabels';
import { Transfer } from '@/domain/ledger/transfer';
import { isRealDay } from '@/domain/shared/dateShape';
import { transferRowLabel } from '../cashbank/transactions/txnText';
import { dmyDate } from '../shared/values/dmyDate';

/** The log writes days, and the kind of a transfer, as all lists do, and a choice as its setting has it. */
export const billingActivityLabels: ActivityLabels = {
  formatValue(subject, field, value, t) {
    if (typeof value !== 'string') return null;
    if (isRealDay(value)) return dmyDate(value);
    const choice = settingOptionId(value);
    if (subject === 'setting' && t(choice) !== choice) return t(choice);
    return subject === 'transfer' && field === 'kind' && Transfer.isKind(value) ? t(transferRowLabel[value]) : null;
  },
};
