import { useMemo } from 'react';
import { usePrefs } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import type { PaymentTypeChoice } from '@/core/preferences/preferenceRules';
import { modeTakesBank } from '@/data/finalizer/payments/splits';
import { useBankAccounts } from './useBankAccounts';

export type LastPaymentType = PaymentTypeChoice;

/** How the last record of a type ("sale", "payment_in") was paid on this device: the next one starts the same way. */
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
      /** Cash leaves the last bank as it was, or the next money by UPI would lie in the one that comes first by name. */
      remember: (used: string, bankAccountId: string | null) =>
        store(key, { mode: used, bankAccountId: modeTakesBank(used) ? bankAccountId : lastBankId }),
    }),
    [mode, lastBankId, defaultBankId, store, key],
  );
}
