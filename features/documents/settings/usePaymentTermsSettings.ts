import { useCompanyData } from '@/core/company/companyContext';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import type { PlainMessageId } from '@/core/messages/useT';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { type PaymentTerm, parsePaymentTerms, TERM_DAYS_MAX } from '../../shared/documents/paymentTerms';
import { listRefusal, useListWrite } from './useListWrite';

export const TERM_NAME_MAX = 30;

const KEY = 'sale.payment_terms';

/** `index` is that of the term being edited, null for a new one. */
export function validatePaymentTerm(
  typedName: string,
  days: string,
  terms: readonly PaymentTerm[],
  index: number | null = null,
): PlainMessageId | null {
  const name = typedName.trim();
  if (!name) return 'terms_err_titleRequired';
  if (name.length > TERM_NAME_MAX) return 'terms_err_titleLong';
  if (!/^\d{1,4}$/.test(days.trim()) || Number(days) > TERM_DAYS_MAX) return 'paymentTerms_err_days';
  const isTaken = terms.some((other, at) => at !== index && other.name.toLowerCase() === name.toLowerCase());
  return isTaken ? 'terms_err_titleTaken' : null;
}

/** The named numbers of days from which a bill takes its due date. */
export function usePaymentTermsSettings() {
  const { orgId, companyId, repos } = useCompanyData();
  const read = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const { data: settings, isLoading, error, retry } = read;
  const terms = parsePaymentTerms(SettingsRegistry.stringValue(settings, KEY));
  const { canManage, busy, write } = useListWrite();

  async function store(list: readonly PaymentTerm[]) {
    // Until they are read, the terms are those of a new company, and would be written over the company's own.
    if (isLoading || error) return listRefusal('err_localDb');
    await repos.settings.set({ orgId, companyId, key: KEY, value: JSON.stringify(list) });
    return { ok: true } as const;
  }

  const put = (index: number | null, name: string, days: string) =>
    write(async () => {
      const problem = validatePaymentTerm(name, days, terms, index);
      if (problem) return listRefusal(problem);
      const term = { name: name.trim(), days: Number(days) };
      return store(index === null ? [...terms, term] : terms.map((other, at) => (at === index ? term : other)));
    });

  return {
    isLoading,
    error,
    retry,
    terms,
    dueDatesOn: SettingsRegistry.enabled(settings, 'sale.due_dates'),
    canManage,
    busy,
    limits: { name: TERM_NAME_MAX, days: TERM_DAYS_MAX },
    validate: (name: string, days: string, index: number | null = null) =>
      validatePaymentTerm(name, days, terms, index),
    add: (name: string, days: string) => put(null, name, days),
    update: (index: number, name: string, days: string) => put(index, name, days),
    remove: (index: number) => write(() => store(terms.filter((_, at) => at !== index))),
    reset: () => write(() => store(parsePaymentTerms(SettingsRegistry.defaults()[KEY]))),
  };
}
