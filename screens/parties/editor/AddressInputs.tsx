import { stateOptions } from '@/core/messages/gstNames';
import { useT } from '@/core/messages/useT';
import type { AddressForm } from '@/features/parties/editor/partyForm';
import { Input } from '@/ui/fields/Input';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { SideBySide } from '@/ui/page/SideBySide';

interface AddressInputsProps {
  readonly address: AddressForm;
  /** Whether each part of the address has its own text box. Otherwise there is one for the whole address. */
  readonly detailed: boolean;
  readonly onChange: (part: keyof AddressForm, value: string) => void;
  readonly pincodeInvalid?: boolean;
  readonly onLeavePincode?: () => void;
  readonly withState?: boolean;
}

/** The text boxes for one address, without a frame of their own. */
export function AddressInputs(props: AddressInputsProps) {
  const { address, detailed, onChange, pincodeInvalid, onLeavePincode, withState } = props;
  const t = useT();
  const input = (part: keyof AddressForm) => ({
    value: address[part],
    onChangeText: (text: string) => onChange(part, text),
  });
  // Each text box needs its own name for screen readers, since the visible label belongs to the whole address.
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
