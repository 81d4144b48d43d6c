import { memo } from 'react';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { MoneyInput, NumberInput } from '@/ui/fields/MoneyInput';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { SideBySide } from '@/ui/page/SideBySide';
import { AmountRow } from '@/ui/text/AmountRow';
import { FormCard } from '../fields/FormCard';
import { TextField } from '../fields/TextField';
import { useTypedText } from '../fields/useTypedText';

/** The loyalty points that a customer uses to pay for a sale, or gets back for a return. */
export const LoyaltyPoints = memo(function LoyaltyPoints({ loyalty }: Pick<DocumentEditor, 'loyalty'>) {
  const t = useT();
  const { returned, on, redeemable: points, error, remaining, stays } = loyalty;
  const worth = useTypedText(loyalty.value, loyalty.setValue);
  return (
    <FormCard>
      <SwitchRow
        label={t(returned ? 'ret_loyaltyReturned' : 'sales_loyaltyUsed')}
        caption={returned ? t('ret_loyaltyReturnedHelp') : t('sales_loyaltyRedeemable', { points })}
        value={on}
        disabled={stays}
        onChange={loyalty.toggle}
      />
      {on && (
        <SideBySide>
          <FieldWithHelp label={t('sales_loyaltyPointsBox')} error={error ? t(error) : undefined}>
            <NumberInput
              placeholder="0"
              invalid={Boolean(error)}
              editable={!stays}
              value={loyalty.points}
              onChangeText={loyalty.setPoints}
            />
          </FieldWithHelp>
          <TextField as={MoneyInput} label="sales_loyaltyValueBox" placeholder="0.00" editable={!stays} {...worth} />
        </SideBySide>
      )}
      {on && remaining && <AmountRow label={t('sales_remainingAmount')} value={remaining.value} />}
    </FormCard>
  );
});
