import { useCompanyData } from '@/core/company/companyContext';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import type { PlainMessageId } from '@/core/messages/useT';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { type PaymentTerm, parsePaymentTerms, TERM_DAYS_MAX } from '../../shared/documents/paymentTerms';
import { positionOf, useStoredList, withEdit } from './useStoredList';

export const TERM_NAME_MAX = 30;

const KEY = 'sale.payment_terms';

/** `index` is the position of the edited term in `terms`. Null for a new term. */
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

/** The payment terms: named numbers of days after which a bill is due. */
export function usePaymentTermsSettings() {
  const { companyId } = useCompanyData();
  const read = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const { data: settings, isLoading, error, retry } = read;
  const terms = parsePaymentTerms(SettingsRegistry.stringValue(settings, KEY));
  const { canManage, busy, change } = useStoredList(KEY, parsePaymentTerms);

  /** If another device has deleted the edited term meanwhile, it is added again, because the user has just typed it. */
  const saveTerm = (filled: PaymentTerm | undefined, name: string, days: string) =>
    change((stored) => {
      const at = filled ? positionOf(stored, filled.name) : -1;
      const problem = validatePaymentTerm(name, days, stored, at);
      if (problem) return problem;
      const term = { name: name.trim(), days: Number(days) };
      return filled && at >= 0 ? withEdit(stored, at, filled, term) : [...stored, term];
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
    add: (name: string, days: string) => saveTerm(undefined, name, days),
    /** `filled` is the term as it was when the form was opened. Only fields that differ from it are written. */
    update: (index: number, name: string, days: string, filled = terms[index]) => saveTerm(filled, name, days),
    remove: (index: number) =>
      change((stored) => stored.filter((_, at) => at !== positionOf(stored, terms[index]?.name))),
    reset: () => change(() => parsePaymentTerms(SettingsRegistry.defaults()[KEY])),
  };
}
