import { stateOptions } from '@/core/messages/gstNames';
import { useT } from '@/core/messages/useT';
import type { AddressForm } from '@/features/parties/editor/partyForm';
import { Input } from '@/ui/fields/Input';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { SideBySide } from '@/ui/page/SideBySide';

interface AddressInputsProps {
  readonly address: AddressForm;
  /** Else the whole address is typed into one field. */
  readonly detailed: boolean;
  readonly onChange: (part: keyof AddressForm, value: string) => void;
  readonly pincodeInvalid?: boolean;
  readonly onLeavePincode?: () => void;
  readonly withState?: boolean;
}

/** The inputs of one address, to stand in a field's frame or a card. */
export function AddressInputs(props: AddressInputsProps) {
  const { address, detailed, onChange, pincodeInvalid, onLeavePincode, withState } = props;
  const t = useT();
  const input = (part: keyof AddressForm) => ({
    value: address[part],
    onChangeText: (text: string) => onChange(part, text),
  });
  // Several inputs share one label: each is named by what it asks for.
  const named = (text: string) => ({ placeholder: text, accessibilityLabel: text });
  if (!detailed) {
    return <Input {...input('line1')} multiline numberOfLines={2} placeholder={t('parties_addressPlaceholder')} />;
  }
  return (
    <>
      <Input {...input('line1')} {...named(t('parties_addressLine1'))} />
      <Input {...input('line2')} {...named(t('parties_addressLine2'))} />
      <SideBySide>
        <Input {...input('city')} {...named(t('parties_city'))} />
        <Input
          {...input('pincode')}
          {...named(t('parties_pincode'))}
          inputMode="numeric"
          invalid={pincodeInvalid}
          onBlur={onLeavePincode}
        />
      </SideBySide>
      {withState && (
        <OptionPicker
          label={t('parties_state')}
          options={stateOptions(t)}
          value={address.stateCode}
          placeholder={t('parties_chooseState')}
          onPick={(code) => onChange('stateCode', code)}
        />
      )}
    </>
  );
}
