/*
 * Shows the form for a new or existing godown in a sheet. All state is in the `editor` passed in:
 * the fields display its `values`, write back through `set`, and ask `error` for a message id,
 * which is translated here. Saving also goes through the editor, and a failed save appears as a
 * banner at the end of the form.
 */
import { View } from 'react-native';
import type { UserError } from '@/core/api/userError';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { GODOWN_NAME_MAX } from '@/domain/stock/godownValidation';
import { type GodownInput, godownTypeLabel } from '@/features/stock/godowns/godownInput';
import type { GodownEditor } from '@/features/stock/godowns/useGodownEditor';
import { useErrorMark } from '@/ui/fields/errorReveal';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input, type InputProps } from '@/ui/fields/Input';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { ErrorBanner } from '@/ui/page/ErrorBanner';
import { Section } from '@/ui/page/Section';
import { FormSheet } from '../../shared/page/FormSheet';
import { SaveButton } from '../../shared/page/SaveButton';

/**
 * Separate from `field` below because the type is picked from options, not typed. The label of the
 * current type is also passed as `unlisted`, so the picker has a text for a type that
 * `typeOptions` lacks.
 */
function TypeField({ editor }: { readonly editor: GodownEditor }) {
  const t = useT();
  const label = t('godown_type');
  const error = editor.error('type');
  return (
    <FieldWithHelp label={label} help={t('godown_typeHelp')} required error={error ? t(error) : undefined}>
      <OptionPicker
        label={label}
        options={editor.typeOptions.map((option) => ({ value: option.id, label: t(option.label) }))}
        value={editor.values.godownType}
        unlisted={t(godownTypeLabel(editor.values.godownType))}
        disabled={editor.typeLocked}
        onPick={(type) => editor.set('godownType', type)}
      />
    </FieldWithHelp>
  );
}

/**
 * A component of its own, because a hook cannot be called conditionally. It is mounted only while
 * there is a save error, hence the constant `true`.
 */
function SaveFailed({ error }: { readonly error: UserError }) {
  return (
    <View ref={useErrorMark(true)}>
      <ErrorBanner error={error} />
    </View>
  );
}

export function GodownSheet({ editor }: { readonly editor: GodownEditor }) {
  const t = useT();
  const { isOpen, values, set, busy, saveError } = editor;

  // Called as a function, not rendered as `<field>`. A component defined here would be a new type
  // on each render, so React would mount the input again and the user would lose focus after each
  // letter.
  function field(name: keyof GodownInput, label: PlainMessageId, help: PlainMessageId, input: InputProps) {
    const error = editor.error(name);
    // Only sets the mark on the label. Whether the form can be saved is up to `editor.canSave`.
    const required = name === 'name' || name === 'phone';
    // `input` is spread last, so a caller can replace the defaults before it, as the GSTIN field
    // does with `onChangeText`.
    return (
      <FieldWithHelp label={t(label)} help={t(help)} required={required} error={error ? t(error) : undefined}>
        <Input invalid={error !== null} value={values[name]} onChangeText={(text) => set(name, text)} {...input} />
      </FieldWithHelp>
    );
  }

  // Shared by the button and the sheet's `onSave`. The sheet gets undefined while saving is not
  // possible, so it cannot bypass the disabled button.
  const save = () => void editor.save();
  return (
    <FormSheet
      open={isOpen}
      title={t(editor.title)}
      onSave={editor.canSave ? save : undefined}
      onClose={editor.close}
      footer={<SaveButton busy={busy} disabled={!editor.canSave} onPress={save} />}
      busy={busy}
      refusals={editor.refusals}
      snackbar
    >
      <TypeField editor={editor} />
      {field('name', 'godown_name', 'godown_nameHelp', { maxLength: GODOWN_NAME_MAX, autoCapitalize: 'words' })}
      {field('phone', 'godown_phone', 'godown_contactHelp', { inputMode: 'tel' })}
      {field('email', 'godown_email', 'godown_contactHelp', {
        inputMode: 'email',
        autoCapitalize: 'none',
        autoCorrect: false,
      })}
      <Section title={t('godown_moreInfo')}>
        {field('gstin', 'godown_gstin', 'godown_gstinHelp', {
          maxLength: 15,
          autoCapitalize: 'characters',
          autoCorrect: false,
          // `autoCapitalize` only guides the on-screen keyboard. Pasted text or a hardware
          // keyboard can still bring small letters, so "27abc" is stored as "27ABC".
          onChangeText: (text) => set('gstin', text.toUpperCase()),
        })}
        {field('pincode', 'godown_pincode', 'godown_pincodeHelp', { maxLength: 6, inputMode: 'numeric' })}
        {field('addressText', 'godown_address', 'godown_addressHelp', { multiline: true, numberOfLines: 3 })}
      </Section>
      {saveError && <SaveFailed error={saveError} />}
    </FormSheet>
  );
}
