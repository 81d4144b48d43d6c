import { useMemo } from 'react';
import { usePrefs } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import { useBankAccounts } from './useBankAccounts';

/**
 * The bank account that a record of a type ("sale", "payment_in") last used on this device, for the next one that needs any. Its
 * mode is not carried on: whoever gets cash looks for nothing to say, and would leave UPI standing.
 */
export function useLastPaymentType(docType: string) {
  const key = `${useCompanyData().companyId}:${docType}`;
  const remembered = usePrefs((prefs) => prefs.lastPaymentTypes[key]);
  const store = usePrefs((prefs) => prefs.setLastPaymentType);
  const { accounts } = useBankAccounts();
  const defaultBankId = (accounts.find(({ id }) => id === remembered?.bankAccountId) ?? accounts[0])?.id ?? null;

  return useMemo(
    () => ({
      defaultBankId,
      remember(mode: string, bankAccountId: string | null) {
        if (bankAccountId) store(key, { mode, bankAccountId });
      },
    }),
    [defaultBankId, store, key],
  );
}
