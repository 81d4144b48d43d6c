import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { Wrap } from '@/ui/page/Wrap';
import { Text } from '@/ui/text/Text';
import { BankEditorSheet } from './BankEditorSheet';

/** Stands where a payment needs a bank account and the company has none. */
export function AddBankAccount() {
  const t = useT();
  const [adding, setAdding] = useState(false);
  return (
    <Wrap>
      <Text variant="muted">{t('pay_noBanksYet')}</Text>
      <Button variant="soft" icon="plus" label={t('bank_add')} onPress={() => setAdding(true)} />
      <BankEditorSheet target={adding ? { id: null } : null} onClose={() => setAdding(false)} />
    </Wrap>
  );
}
