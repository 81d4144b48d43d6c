import { useCompanyData } from '@/core/company/companyContext';
import { useFirms } from '@/core/company/firms';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import type { PlainMessageId } from '@/core/messages/useT';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { type TaxGroupSummary, TaxRepository } from '@/data/company/taxRepository';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { type AdditionalCharge, CHARGE_NAME_MAX, parseCharges, validateCharge } from '../../shared/documents/charges';
import { positionOf, useStoredList, withEdit } from './useStoredList';

const KEY = 'sale.charges';
const SWITCH = 'sale.additional_charges';
const USUAL_RATE = '18';

type Charges = readonly AdditionalCharge[];

function chargeRates(groups: readonly TaxGroupSummary[]): string[] {
  const plain = groups.filter(({ exempt, cessRate, gstRate }) => !exempt && cessRate.isZero() && !gstRate.isZero());
  return [...new Set(plain.map(({ gstRate }) => gstRate.toFixed()))];
}

const tidied = ({ name, on, sac, rate }: AdditionalCharge) => ({ name: name.trim(), on, sac: sac.trim(), rate });

/** The charges that can be billed besides items, such as freight. */
export function useAdditionalChargesSettings() {
  const { companyId } = useCompanyData();
  const settings = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const groups = useRepoQuery(TaxRepository.groupsQuery(companyId), TaxRepository.mapGroups);
  const firms = useFirms();
  const { canManage, busy, change } = useStoredList(KEY, parseCharges);
  const charges = parseCharges(SettingsRegistry.stringValue(settings.data, KEY));
  const chargesOn = SettingsRegistry.enabled(settings.data, SWITCH);
  const rates = chargeRates(groups.data);
  const usualRate = rates.includes(USUAL_RATE) ? USUAL_RATE : (rates[0] ?? USUAL_RATE);
  const billsGst =
    SettingsRegistry.enabled(settings.data, 'tax.gst_enabled') &&
    firms.firms.some(({ gstRegistration }) => gstRegistration === 'regular');

  /** Finds a charge by its name, since another device may have moved or deleted it after it was shown here. */
  const changeNamed = (name: string | undefined, next: (stored: Charges, at: number) => Charges | PlainMessageId) =>
    change((stored) => {
      const at = positionOf(stored, name);
      return at < 0 ? 'charges_err_gone' : next(stored, at);
    });
  const changeShown = (index: number, next: (stored: Charges, at: number) => Charges) =>
    changeNamed(charges[index]?.name, next);

  return {
    ...allReads(settings, groups, firms),
    charges,
    chargesOn,
    rates,
    /** The tax rate that a charge without tax gets when the user switches its tax on. */
    usualRate,
    /**
     * The default tax rate of a new charge. Null if no firm charges GST. Without a default, a shop could forget the tax
     * on delivery.
     */
    newRate: billsGst ? usualRate : null,
    canManage,
    busy,
    limits: { name: CHARGE_NAME_MAX },
    validate: (charge: Pick<AdditionalCharge, 'name' | 'sac'>, index: number | null = null) =>
      validateCharge(charge, charges, index),
    /**
     * Adds a charge. If the charge is offered on new bills, also switches on the setting for additional charges:
     * without it, bills have no field for charges.
     */
    add: (charge: AdditionalCharge) =>
      change(
        (stored) => validateCharge(charge, stored, null) ?? [...stored, tidied(charge)],
        charge.on && !chargesOn ? { [SWITCH]: true } : {},
      ),
    /** `filled` is the charge as it was when the form was opened. Only fields that differ from it are written. */
    update: (index: number, charge: AdditionalCharge, filled = charges[index]) =>
      changeNamed(filled?.name, (stored, at) => {
        const list = withEdit(stored, at, filled ?? charge, tidied(charge));
        return validateCharge(list[at] ?? charge, stored, at) ?? list;
      }),
    setOn: (index: number, on: boolean) =>
      changeShown(index, (stored, at) => stored.map((one, i) => (i === at ? { ...one, on } : one))),
    remove: (index: number) => changeShown(index, (stored, at) => stored.filter((_, i) => i !== at)),
  };
}
