import type { ActivityLabels } from '@/core/activity/activityChanges';
import { settingOptionId } from '@/core/settings/settingLabels';
import { UnitConversion } from '@/domain/items/unitConversion';
import { Transfer } from '@/domain/ledger/transfer';
import { isRealDay } from '@/domain/shared/dateShape';
import { transferRowLabel } from '../cashbank/transactions/txnText';
import { dmyDate } from '../shared/values/dmyDate';
import { readAmount } from '../shared/values/parseAmount';

/** A piece is 1/12 of its box, and not 0.0833 of it. */
function conversionText(value: string): string | null {
  const factor = readAmount(value);
  return factor?.gt(0) && factor.lt(1) ? `1/${UnitConversion.turned(factor)}` : null;
}

/** The log writes days, and the kind of a transfer, as all lists do, and a choice as its setting has it. */
export const billingActivityLabels: ActivityLabels = {
  formatValue(subject, field, value, t) {
    if (typeof value !== 'string') return null;
    if (isRealDay(value)) return dmyDate(value);
    if (field === 'conversion_factor') return conversionText(value);
    const choice = settingOptionId(value);
    if (subject === 'setting' && t(choice) !== choice) return t(choice);
    return subject === 'transfer' && field === 'kind' && Transfer.isKind(value) ? t(transferRowLabel[value]) : null;
  },
};
