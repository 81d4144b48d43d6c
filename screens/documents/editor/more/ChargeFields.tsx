import { memo, useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { useAdditionalChargesSettings } from '@/features/documents/settings/useAdditionalChargesSettings';
import { Button } from '@/ui/controls/Button';
import { FieldCell, FieldRow } from '@/ui/fields/FieldRow';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { MoneyInput, NumberInput } from '@/ui/fields/MoneyInput';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { ChargeSheet } from '../../../settings/lists/ChargeSheet';
import { ItcField } from '../fields/ItcField';
import { signedInput } from '../fields/TextField';
import { useTypedText } from '../fields/useTypedText';

interface ChargeProps extends Pick<DocumentEditor, 'taxOptions' | 'setCharge' | 'setChargeSac' | 'setLineTax'> {
  readonly charge: DocumentEditor['charges'][number];
}

const chargeStyles = themed(({ space }) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: space[3] },
  amount: { flex: 1 },
}));

/** The SAC code of a charge. Most charges have none, so an empty text box is hidden at first. */
function ChargeSac({
  charge: { name, sac, sacError },
  onChange,
}: Pick<ChargeProps, 'charge'> & { onChange: (sac: string) => void }) {
  const t = useT();
  const [isOpened, setOpened] = useState(false);
  if (!isOpened && sac === '' && !sacError) {
    return <Button variant="ghost" icon="plus" label={t('sales_chargeAddSac')} onPress={() => setOpened(true)} />;
  }
  return (
    <NumberInput
      accessibilityLabel={t('sales_chargeSac', { name })}
      placeholder="SAC"
      inputMode="numeric"
      autoFocus={isOpened}
      invalid={Boolean(sacError)}
      value={sac}
      onFocus={() => setOpened(true)}
      onChangeText={onChange}
    />
  );
}

const Charge = memo(function Charge({ charge, taxOptions, setCharge, setChargeSac, setLineTax }: ChargeProps) {
  const styles = useStyles(chargeStyles);
  const t = useT();
  const { name, lineKey, amountError } = charge;
  // Keeps the text as it is typed. Otherwise the first "0" of "0.50" would vanish at once.
  const amount = useTypedText(charge.amount, (text) => setCharge(name, text));
  const error = amountError ?? charge.sacError;
  const taxes = taxOptions.filter(({ id }) => !id.startsWith('exempt'));
  return (
    <FieldWithHelp
      label={name}
      help={t('helpSale_chargeAmount')}
      error={error ? t(error) : undefined}
      hint={charge.noGst ? t('items_noGst') : undefined}
    >
      <View style={styles.line}>
        <View style={styles.amount}>
          <MoneyInput {...signedInput} placeholder="0.00" invalid={Boolean(amountError)} {...amount} />
        </View>
        {lineKey && <AmountText value={charge.total} />}
      </View>
      {lineKey && (charge.taxOn || charge.sacError) && (
        <FieldRow>
          <FieldCell width={140}>
            <OptionPicker
              label={t('charges_rate')}
              options={taxes.map(({ id, label }) => ({ value: id, label }))}
              value={charge.taxValue}
              unlisted={t('charges_noTax')}
              onPick={(id) => setLineTax(lineKey, id)}
            />
          </FieldCell>
          <FieldCell width={130}>
            <ChargeSac charge={charge} onChange={(sac) => setChargeSac(lineKey, sac)} />
          </FieldCell>
        </FieldRow>
      )}
    </FieldWithHelp>
  );
});

function NewCharge({ onClose }: { readonly onClose: () => void }) {
  const list = useAdditionalChargesSettings();
  return !list.isLoading && <ChargeSheet fromBill list={list} charge={null} onClose={onClose} />;
}

/** Adds a charge to the company's settings, which gives this bill a field for it. */
function AddCharge() {
  const t = useT();
  const [adding, setAdding] = useState(false);
  return (
    <>
      <Button variant="ghost" icon="plus" label={t('sales_addCharge')} onPress={() => setAdding(true)} />
      {adding && <NewCharge onClose={() => setAdding(false)} />}
    </>
  );
}

/**
 * The additional charges of a document. A charge that the document already has stays visible after charges were turned
 * off.
 */
export function ChargeFields({ e }: { readonly e: DocumentEditor }) {
  const t = useT();
  const { taxOptions, setCharge, setChargeSac, setLineTax, chargesItc, show } = e;
  const charges = e.charges.filter(({ lineKey }) => show.charges || lineKey !== null);
  return (
    <>
      {charges.map((charge) => (
        <Charge key={charge.name} {...{ charge, taxOptions, setCharge, setChargeSac, setLineTax }} />
      ))}
      {chargesItc.show && (
        <ItcField
          title={t('purchase_chargesItc')}
          choices={e.itcChoices}
          value={chargesItc.value}
          onPick={chargesItc.set}
        />
      )}
      {show.newCharge && <AddCharge />}
      {show.charges && !show.newCharge && charges.length === 0 && (
        <Text variant="caption">{t('sales_chargesSetup')}</Text>
      )}
    </>
  );
}
