import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { CUSTOM_FIELD_LABEL_MAX, type CustomFieldEntity } from '@/core/settings/customFields';
import type { CustomFieldEditor, useCustomFieldsSettings } from '@/core/settings/useCustomFieldsSettings';
import { useLeaveGuard } from '@/features/shared/editing/useLeaveGuard';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { EditorFrame } from '@/ui/page/EditorFrame';
import { SideBySide } from '@/ui/page/SideBySide';
import { Wrap } from '@/ui/page/Wrap';
import { UnsavedSheet } from '@/ui/sheets/UnsavedSheet';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RadioTile } from '../../shared/fields/RadioTile';
import { EditorOverlay } from '../../shared/page/EditorOverlay';
import { Group, Inset } from '../blocks/Group';
import { SnackOver, SnackSheet } from '../blocks/SnackHost';
import { useSaveNotice } from '../blocks/useSaveNotice';

interface CustomFieldFormProps {
  readonly entity: CustomFieldEntity;
  readonly editor: CustomFieldEditor;
  readonly types: ReturnType<typeof useCustomFieldsSettings>['types'];
}

const ABOVE_BUTTONS = 112;

const formStyles = themed(({ space }) => ({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: space[2] },
  tile: { flexGrow: 1, flexBasis: '45%' },
  line: { flexDirection: 'row', gap: space[2] },
  fill: { flex: 1 },
}));

function Choices({ editor }: Pick<CustomFieldFormProps, 'editor'>) {
  const styles = useStyles(formStyles);
  const t = useT();
  const { options } = editor.form.values;
  const error = editor.form.visibleError('options');
  return (
    <FieldWithHelp required label={t('cf_options')} hint={t('cf_optionsHelp')} error={error ? t(error) : undefined}>
      {options.length > 0 && (
        <Wrap>
          {options.map((option, position) => (
            <Chip
              key={option}
              on
              icon="x"
              label={option}
              accessibilityLabel={t('cf_removeOption', { option })}
              onPress={() => editor.removeOption(position)}
            />
          ))}
        </Wrap>
      )}
      <View style={styles.line}>
        <View style={styles.fill}>
          <Input
            value={editor.optionDraft}
            placeholder={t('cf_optionPlaceholder')}
            invalid={error !== null}
            blurOnSubmit={false}
            onChangeText={editor.setOptionDraft}
            onSubmitEditing={editor.commitDraft}
          />
        </View>
        <Button variant="secondary" icon="plus" label={t('cf_addOption')} onPress={editor.commitDraft} />
      </View>
    </FieldWithHelp>
  );
}

function Fields({ entity, editor, types }: CustomFieldFormProps) {
  const styles = useStyles(formStyles);
  const t = useT();
  const { form, typeLocked } = editor;
  const { label, type, required, showOnPrint } = form.values;
  const error = form.visibleError('label');
  return (
    <>
      <FieldWithHelp required label={t('cf_label')} hint={t('cf_labelHelp')} error={error ? t(error) : undefined}>
        <Input
          autoFocus
          value={label}
          maxLength={CUSTOM_FIELD_LABEL_MAX}
          invalid={error !== null}
          onChangeText={(text) => form.set('label', text)}
          onBlur={() => label && form.touch('label')}
        />
      </FieldWithHelp>
      <FieldWithHelp label={t('cf_type')} hint={t(typeLocked ? 'cf_typeLocked' : 'cf_typeHelp')}>
        <View accessibilityRole="radiogroup" accessibilityLabel={t('cf_type')} style={styles.tiles}>
          {types.map(({ id, label, icon }) => (
            <RadioTile
              key={id}
              label={t(label)}
              icon={icon}
              chosen={id === type}
              disabled={typeLocked && id !== type}
              style={styles.tile}
              onPress={() => form.set('type', id)}
            />
          ))}
        </View>
      </FieldWithHelp>
      {type === 'select' && <Choices editor={editor} />}
      <Group>
        <Inset>
          <SwitchRow
            label={t('cf_required')}
            caption={t(entity === 'invoice' ? 'cf_requiredHelpBill' : 'cf_requiredHelp')}
            value={required}
            onChange={(on) => form.set('required', on)}
          />
          <SwitchRow
            label={t('cf_showOnPrint')}
            caption={t('cf_showOnPrintHelp')}
            value={showOnPrint}
            onChange={(on) => form.set('showOnPrint', on)}
          />
        </Inset>
      </Group>
    </>
  );
}

/** Creates or edits a custom field. Fills the screen on a phone, and is a dialog in a wider window. */
export function CustomFieldForm(props: CustomFieldFormProps) {
  const { editor } = props;
  const t = useT();
  const withNotice = useSaveNotice();
  const [refusals, setRefusals] = useState(0);
  const { busy, confirm, requestClose } = editor;
  useLeaveGuard(editor.isDirty, requestClose);

  async function save() {
    if (!(await withNotice(editor.save()))) setRefusals((count) => count + 1);
  }
  const title = t(editor.mode === 'new' ? 'cf_new' : 'cf_edit');
  const footer = (
    <SideBySide>
      <Button variant="secondary" icon="x" label={t('cancel')} onPress={requestClose} />
      <Button variant="success" icon="check" label={t('save')} busy={busy} onPress={() => void save()} />
    </SideBySide>
  );
  const frame = { title, footer, busy, refusals, children: <Fields {...props} /> };
  return (
    <>
      {editor.presentation === 'dialog' ? (
        <SnackSheet open onClose={requestClose} {...frame} />
      ) : (
        <EditorOverlay title={title} onClose={requestClose}>
          <EditorFrame onBack={requestClose} {...frame} />
          <SnackOver bottom={ABOVE_BUTTONS} />
        </EditorOverlay>
      )}
      <UnsavedSheet
        open={confirm.open}
        name={confirm.name || title}
        onDiscard={confirm.discard}
        onKeepEditing={confirm.keep}
      />
    </>
  );
}
