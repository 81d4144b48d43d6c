import { typedGstin } from '@/core/forms/typedGstin';
import { stateOptions } from '@/core/messages/gstNames';
import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { Section } from '@/ui/page/Section';
import { Wrap } from '@/ui/page/Wrap';
import { AddressInputs } from './AddressInputs';
import { DuplicateWarning } from './DuplicateWarning';
import { type PartOfEditor, PartyChoice, PartyFieldFrame, PartyTextField } from './PartyFields';
import { ShippingAddresses } from './ShippingAddresses';

const cleanGstin = (text: string) => typedGstin(text).gstin;

function StateField({ editor }: PartOfEditor) {
  const t = useT();
  const { stateCode, gstin } = editor.values;
  // A valid GSTIN determines the state, and locks this field. Only a stored state that contradicts the GSTIN can be
  // changed.
  const locked = editor.show.stateLocked && [gstin.trim().slice(0, 2), ''].includes(stateCode);
  return (
    <PartyFieldFrame editor={editor} field="stateCode" hint={locked ? t('parties_stateFromGstin') : undefined}>
      <OptionPicker
        label={t('parties_state')}
        options={stateOptions(t, editor.states)}
        value={locked ? gstin.trim().slice(0, 2) : stateCode}
        placeholder={t('parties_chooseState')}
        disabled={locked}
        onPick={(code) => editor.set('stateCode', code)}
      />
    </PartyFieldFrame>
  );
}

function BillingAddress({ editor }: PartOfEditor) {
  const t = useT();
  const { billing } = editor.values;
  const { billingDetailed } = editor.show;
  return (
    <>
      <PartyFieldFrame editor={editor} field="billingPincode" label={t('parties_billingAddress')}>
        <AddressInputs
          address={billing}
          detailed={billingDetailed}
          onChange={editor.setBilling}
          pincodeInvalid={editor.error('billingPincode') !== null}
          onLeavePincode={() => editor.touch('billingPincode')}
          withState
        />
      </PartyFieldFrame>
      <Wrap>
        <Button
          variant="soft"
          icon={billingDetailed ? 'chevron-up' : 'chevron-down'}
          label={t(billingDetailed ? 'parties_hideDetailed' : 'parties_showDetailed')}
          onPress={() => editor.set('billingDetailed', !billingDetailed)}
        />
      </Wrap>
    </>
  );
}

export function GstSection({ editor }: PartOfEditor) {
  const t = useT();
  const { show, duplicate } = editor;
  return (
    <Section title={t('parties_tabGstAddress')}>
      <PartyChoice editor={editor} field="gstType" options={editor.gstTypeOptions} />
      {show.gstin && (
        <PartyTextField
          editor={editor}
          field="gstin"
          required={editor.registered}
          clean={cleanGstin}
          autoCapitalize="characters"
          autoCorrect={false}
          placeholder={t('parties_gstinPlaceholder')}
        />
      )}
      {duplicate?.by === 'gstin' && <DuplicateWarning {...duplicate} />}
      {show.state && <StateField editor={editor} />}
      <PartyTextField
        editor={editor}
        field="email"
        inputMode="email"
        autoCapitalize="none"
        autoCorrect={false}
        placeholder={t('parties_emailPlaceholder')}
      />
      <BillingAddress editor={editor} />
      {show.shipping && <ShippingAddresses editor={editor} />}
    </Section>
  );
}
