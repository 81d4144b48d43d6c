import { useMemo } from 'react';
import { usePrefs } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import type { PaymentTypeChoice } from '@/core/preferences/preferenceRules';
import { modeTakesBank } from '@/data/finalizer/payments/splits';
import { useBankAccounts } from './useBankAccounts';

export type LastPaymentType = PaymentTypeChoice;

/**
 * The payment mode and bank account that were last used for a type of record, e.g. "sale", on this device. They are the
 * defaults for the next one.
 */
export function useLastPaymentType(docType: string) {
  const key = `${useCompanyData().companyId}:${docType}`;
  const remembered = usePrefs((prefs) => prefs.lastPaymentTypes[key]);
  const store = usePrefs((prefs) => prefs.setLastPaymentType);
  const { accounts } = useBankAccounts();
  const { mode = 'cash', bankAccountId: lastBankId = null } = remembered ?? {};
  const defaultBankId = (accounts.find(({ id }) => id === lastBankId) ?? accounts[0])?.id ?? null;

  return useMemo(
    () => ({
      initial: { mode, bankAccountId: modeTakesBank(mode) ? defaultBankId : null } satisfies LastPaymentType,
      defaultBankId,
      /**
       * Remembers the payment mode and bank account of a saved record. A mode such as cash leaves the last account
       * unchanged.
       */
      remember: (used: string, bankAccountId: string | null) =>
        store(key, { mode: used, bankAccountId: modeTakesBank(used) ? bankAccountId : lastBankId }),
    }),
    [mode, lastBankId, defaultBankId, store, key],
  );
}
