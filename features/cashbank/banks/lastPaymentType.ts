import { useMemo } from 'react';
import { usePrefs } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import type { PaymentTypeChoice } from '@/core/preferences/preferenceRules';
import { modeTakesBank } from '@/data/finalizer/payments/splits';
import { useBankAccounts } from './useBankAccounts';

export type LastPaymentType = PaymentTypeChoice;

const paymentType = (mode: string, bankAccountId: string | null): LastPaymentType => ({
  mode,
  bankAccountId: modeTakesBank(mode) ? bankAccountId : null,
});

/** How the last record of a type ("sale", "payment_in") was paid on this device: the next one starts the same way. */
export function useLastPaymentType(docType: string) {
  const key = `${useCompanyData().companyId}:${docType}`;
  const remembered = usePrefs((prefs) => prefs.lastPaymentTypes[key]);
  const store = usePrefs((prefs) => prefs.setLastPaymentType);
  const { accounts } = useBankAccounts();
  const defaultBankId = (accounts.find(({ id }) => id === remembered?.bankAccountId) ?? accounts[0])?.id ?? null;
  const mode = remembered?.mode ?? 'cash';

  return useMemo(
    () => ({
      initial: paymentType(mode, defaultBankId),
      defaultBankId,
      remember: (used: string, bankAccountId: string | null = null) => store(key, paymentType(used, bankAccountId)),
    }),
    [mode, defaultBankId, store, key],
  );
}
