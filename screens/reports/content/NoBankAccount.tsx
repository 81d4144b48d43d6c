import { useState } from 'react';
import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import { EmptyState } from '@/ui/lists/EmptyState';
import { BankEditorSheet } from '../../cashbank/banks/BankEditorSheet';

/** Shown instead of a bank statement while the company has no bank account. */
export function NoBankAccount() {
  const t = useT();
  const canAdd = useCan(Perm.cashbankBanks);
  const [adding, setAdding] = useState(false);
  const add = { label: t('bank_add'), icon: 'plus', onPress: () => setAdding(true) } as const;
  return (
    <>
      <EmptyState
        icon="landmark"
        title={t('nav_bankAccounts')}
        body={t(canAdd ? 'bank_empty' : 'bank_askToAdd')}
        action={canAdd ? add : undefined}
      />
      <BankEditorSheet target={adding ? { id: null } : null} onClose={() => setAdding(false)} />
    </>
  );
}
