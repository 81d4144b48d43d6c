/*
 * Says that there is no bank account yet and opens the bank form on the spot for users who may add
 * one; others see a hint to ask.
 */
import { useState } from 'react';
import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import { Button } from '@/ui/controls/Button';
import { Wrap } from '@/ui/page/Wrap';
import { Text } from '@/ui/text/Text';
import { BankEditorSheet } from './BankEditorSheet';

/** Shown where a payment needs a bank account but the company has none. */
export function AddBankAccount() {
  const t = useT();
  const canAdd = useCan(Perm.cashbankBanks);
  // While this is true, the target is a new object on each render, but `BankEditorSheet` keys its
  // form by `id`, so the form isn't mounted again.
  const [adding, setAdding] = useState(false);
  return (
    <Wrap>
      <Text variant="muted">{t('pay_noBanksYet')}</Text>
      {canAdd ? (
        <Button variant="soft" icon="landmark" label={t('bank_add')} onPress={() => setAdding(true)} />
      ) : (
        <Text variant="muted">{t('bank_askToAdd')}</Text>
      )}
      <BankEditorSheet target={adding ? { id: null } : null} onClose={() => setAdding(false)} />
    </Wrap>
  );
}
