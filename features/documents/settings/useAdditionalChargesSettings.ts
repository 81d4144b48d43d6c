import { useCompanyData } from '@/core/company/companyContext';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import type { PlainMessageId } from '@/core/messages/useT';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { type TaxGroupSummary, TaxRepository } from '@/data/company/taxRepository';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { type AdditionalCharge, CHARGE_NAME_MAX, parseCharges, validateCharge } from '../../shared/documents/charges';
import { listRefusal, useListWrite } from './useListWrite';

const KEY = 'sale.charges';
const USUAL_RATE = '18';

type Charges = readonly AdditionalCharge[];

function chargeRates(groups: readonly TaxGroupSummary[]): string[] {
  const plain = groups.filter(({ exempt, cessRate, gstRate }) => !exempt && cessRate.isZero() && !gstRate.isZero());
  return [...new Set(plain.map(({ gstRate }) => gstRate.toFixed()))];
}

const tidied = ({ name, on, sac, rate }: AdditionalCharge) => ({ name: name.trim(), on, sac: sac.trim(), rate });

/** What can be billed beside the items, such as freight. */
export function useAdditionalChargesSettings() {
  const { orgId, companyId, repos } = useCompanyData();
  const settings = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const groups = useRepoQuery(TaxRepository.groupsQuery(companyId), TaxRepository.mapGroups);
  const { canManage, busy, write } = useListWrite();
  const charges = parseCharges(SettingsRegistry.stringValue(settings.data, KEY));
  const rates = chargeRates(groups.data);

  /** Starts from the list as it is stored now, so that a charge from another device is not lost. */
  const change = (next: (stored: Charges) => Charges | PlainMessageId) =>
    write(async () => {
      const list = next(parseCharges((await repos.settings.read(companyId))[KEY]));
      if (typeof list === 'string') return listRefusal(list);
      await repos.settings.set({ orgId, companyId, key: KEY, value: JSON.stringify(list) });
      return { ok: true } as const;
    });

  /** `index` counts in the list on screen; in the stored one, the charge may stand elsewhere by now, or be gone. */
  const changeShown = (index: number, next: (stored: Charges, at: number) => Charges | PlainMessageId) =>
    change((stored) => {
      const at = stored.findIndex(({ name }) => name.toLowerCase() === charges[index]?.name.toLowerCase());
      return at < 0 ? 'charges_err_gone' : next(stored, at);
    });

  return {
    ...allReads(settings, groups),
    charges,
    chargesOn: SettingsRegistry.enabled(settings.data, 'sale.additional_charges'),
    rates,
    /** What a charge gets when its tax is switched on. */
    usualRate: rates.includes(USUAL_RATE) ? USUAL_RATE : (rates[0] ?? USUAL_RATE),
    canManage,
    busy,
    limits: { name: CHARGE_NAME_MAX },
    validate: (charge: Pick<AdditionalCharge, 'name' | 'sac'>, index: number | null = null) =>
      validateCharge(charge, charges, index),
    add: (charge: AdditionalCharge) =>
      change((stored) => validateCharge(charge, stored, null) ?? [...stored, tidied(charge)]),
    update: (index: number, charge: AdditionalCharge) =>
      changeShown(
        index,
        (stored, at) => validateCharge(charge, stored, at) ?? stored.map((one, i) => (i === at ? tidied(charge) : one)),
      ),
    setOn: (index: number, on: boolean) =>
      changeShown(index, (stored, at) => stored.map((one, i) => (i === at ? { ...one, on } : one))),
    remove: (index: number) => changeShown(index, (stored, at) => stored.filter((_, i) => i !== at)),
  };
}
