import { useState } from 'react';
import type { useFirmEditor } from '@/core/company/firmEditor';
import { stateOptions } from '@/core/messages/gstNames';
import { useT } from '@/core/messages/useT';
import { useFirmPictures } from '@/features/printing/settings/companyAssets';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input, type InputProps } from '@/ui/fields/Input';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { Section } from '@/ui/page/Section';
import { Text } from '@/ui/text/Text';
import { ErrorText } from '../../shared/fields/ErrorText';
import { GstinNote, RemoveGstinSheet } from '../../shared/firms/GstinChanges';
import { WithoutRateNote } from '../../shared/firms/WithoutRateNote';
import { FormSheet } from '../../shared/page/FormSheet';
import { SaveButton } from '../../shared/page/SaveButton';
import { SnackSheet, useSnack } from '../blocks/SnackHost';
import { FirmPicture } from './FirmPicture';

interface Editing {
  readonly editor: ReturnType<typeof useFirmEditor>;
}

const textFields = {
  name: 'businessName',
  gstin: 'gstin',
  phone: 'phone',
  email: 'email',
  address: 'address',
  pincode: 'pincode',
  description: 'description',
  businessCategory: 'businessCategory',
} as const;

interface FirmFieldProps extends Editing, InputProps {
  readonly field: keyof typeof textFields;
  /** Shows the number of typed characters beside `maxLength`. */
  readonly counted?: boolean;
}

function FirmField({ editor, field, counted, ...input }: FirmFieldProps) {
  const t = useT();
  const textId = textFields[field];
  const value = editor.values[field];
  const error = editor.error(field);
  const count = counted && <Text variant="caption">{`${[...value].length}/${input.maxLength}`}</Text>;
  return (
    <FieldWithHelp
      required={field === 'name'}
      label={t(`firm_${textId}`)}
      help={t(`firm_${textId}Help`)}
      error={error ? t(error) : undefined}
    >
      <Input
        value={value}
        invalid={error !== null}
        right={count}
        onChangeText={(text) => editor.set(field, text)}
        {...input}
      />
    </FieldWithHelp>
  );
}

function FurtherFields({ editor }: Editing) {
  const t = useT();
  const [stateError, typeError] = [editor.error('state'), editor.error('business_type')].map((id) =>
    id ? t(id) : undefined,
  );
  return (
    <>
      <FirmField editor={editor} field="address" multiline />
      <FirmField editor={editor} field="pincode" keyboardType="number-pad" maxLength={6} />
      <FieldWithHelp label={t('firm_state')} help={t('firm_stateHelp')} error={stateError}>
        <OptionPicker
          label={t('firm_state')}
          options={[{ value: '', label: t('firm_stateNone') }, ...stateOptions(t, editor.states)]}
          value={editor.values.stateCode}
          invalid={Boolean(stateError)}
          onPick={(code) => editor.set('stateCode', code)}
        />
      </FieldWithHelp>
      <FirmField editor={editor} field="description" multiline counted maxLength={editor.limits.description} />
      <FieldWithHelp label={t('firm_businessType')} help={t('firm_businessTypeHelp')} error={typeError}>
        <OptionPicker
          label={t('firm_businessType')}
          options={editor.businessTypes.map(({ value, label }) => ({ value, label: t(label) }))}
          value={editor.values.businessType}
          placeholder={t('firm_type_none')}
          onPick={(type) => editor.set('businessType', type)}
        />
      </FieldWithHelp>
      <FirmField editor={editor} field="businessCategory" />
    </>
  );
}

/**
 * Render this sheet only while it is open. It holds the pictures of a new firm until the firm is saved. If the sheet
 * stayed mounted, the next new firm could get the same pictures.
 */
export function FirmSheet({ editor }: Editing) {
  const t = useT();
  const snack = useSnack();
  const pictures = useFirmPictures(editor.firmId);
  const [refusals, setRefusals] = useState(0);
  const { limits, moreOpen, saveError } = editor;

  async function save(confirmed?: boolean) {
    const result = await editor.save(confirmed);
    if (!result.ok) return setRefusals((count) => count + 1);
    await pictures.commit(result.firmId).then(
      () => snack({ message: t(result.message), tone: 'ok' }),
      () => snack({ message: t('firm_picturesLost'), tone: 'error' }),
    );
  }

  const footer = <SaveButton busy={editor.busy} disabled={!editor.canSave} onPress={() => void save()} />;
  return (
    <FormSheet
      as={SnackSheet}
      open
      title={t(editor.title)}
      onSave={editor.canSave ? () => void save() : undefined}
      footer={footer}
      busy={editor.busy}
      refusals={refusals}
      onClose={editor.close}
    >
      <FirmPicture kind="logo" pictures={pictures} />
      <FirmField editor={editor} field="name" maxLength={limits.name} />
      <FirmField editor={editor} field="gstin" autoCapitalize="characters" autoCorrect={false} />
      <GstinNote change={editor.gstinChange} />
      {editor.gstinChange === 'added' && <WithoutRateNote registers />}
      <FirmField editor={editor} field="phone" keyboardType="phone-pad" counted maxLength={limits.phone} />
      <FirmField editor={editor} field="email" keyboardType="email-address" autoCapitalize="none" />
      {editor.kind === 'edit' && (
        <Button
          variant="ghost"
          icon={moreOpen ? 'minus' : 'circle-plus'}
          label={t('firm_moreInfo')}
          onPress={editor.toggleMore}
        />
      )}
      {moreOpen && (
        <Section title={t('firm_businessDetails')}>
          <FurtherFields editor={editor} />
          <FirmPicture kind="signature" pictures={pictures} />
        </Section>
      )}
      {saveError && <ErrorText>{t(saveError.message)}</ErrorText>}
      <RemoveGstinSheet of={editor} onConfirm={() => void save(true)} />
    </FormSheet>
  );
}
