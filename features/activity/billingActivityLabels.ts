/*
 * Turns the stored text of a field into what the activity log shows by trying rules in order: real
 * days, conversion factors, labelled codes, setting options and transfer kinds. The first rule
 * that applies decides, and null means that there is no text for the value here.
 */
import type { ActivityLabels } from '@/core/activity/activityChanges';
import { codeId } from '@/core/messages/codeId';
import { type SettingsLabel, settingOptionId } from '@/core/settings/settingLabels';
import { UnitConversion } from '@/domain/items/unitConversion';
import { Transfer } from '@/domain/ledger/transfer';
import { isRealDay } from '@/domain/shared/dateShape';
import { transferRowLabel } from '../cashbank/transactions/txnText';
import { gstTypeLabel, kindLabel } from '../parties/partyLabels';
import { dmyDate } from '../shared/values/dmyDate';
import { readAmount } from '../shared/values/parseAmount';
import { godownTypeLabel } from '../stock/godowns/godownInput';

/** Shows a factor below 1 as a fraction, e.g. 1/12 instead of 0.0833 for a piece of a box. */
function conversionText(value: string): string | null {
  const factor = readAmount(value);
  // Null for a factor of zero or less, of 1 or more, or if readAmount finds no number.
  return factor?.gt(0) && factor.lt(1) ? `1/${UnitConversion.inverse(factor)}` : null;
}

/** Labels for stored codes, by subject and field. */
const codeLabels: Readonly<Record<string, (code: string) => SettingsLabel>> = {
  'party kind': kindLabel,
  'party gst_type': gstTypeLabel,
  'item kind': (kind) => (kind === 'service' ? 'itemService' : 'itemProduct'),
  'item sale_discount_type': (type) => (type === 'amount' ? 'items_discTypeAmount' : 'items_discTypePercent'),
  'branch godown_type': godownTypeLabel,
  'firm gst_registration': (registration) => codeId('gstReg', registration),
};

/** Formats values for the activity log, e.g. dates, codes and the options of settings. */
export const billingActivityLabels: ActivityLabels = {
  formatValue(subject, field, value, t) {
    if (typeof value !== 'string') return null;
    if (isRealDay(value)) return dmyDate(value);
    if (field === 'conversion_factor') return conversionText(value);
    const label = codeLabels[`${subject} ${field}`];
    // Without the check for an empty value, an empty item kind would be shown as itemProduct.
    if (label && value) return t(label(value));
    const choice = settingOptionId(value);
    // A translation equal to its key counts as missing, so a setting's value without a text of its
    // own ends as null.
    if (subject === 'setting' && t(choice) !== choice) return t(choice);
    return subject === 'transfer' && field === 'kind' && Transfer.isKind(value) ? t(transferRowLabel[value]) : null;
  },
};
