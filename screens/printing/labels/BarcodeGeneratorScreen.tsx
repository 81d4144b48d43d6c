/*
 * Lets the user fill in a form for one item's labels, collect such entries in a list, and preview
 * or generate the labels of all of them. The data and its changes live in the model from
 * `useBarcodeGenerator`, which is handed to the form and most of the sheets. The screen itself
 * keeps which sheet is open and how often adding was refused. Form and list report presses through
 * callbacks, which set the open sheet; the sheets then change the model or the settings. Leaving
 * goes through `useEditorExit`, so that unsaved work can be confirmed first.
 */
import { useCallback, useState } from 'react';
import { Platform, View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { formSampleLabel } from '@/features/printing/labels/labelPictures';
import { useBarcodeGenerator } from '@/features/printing/labels/useBarcodeGenerator';
import { useEditorExit } from '@/features/shared/editing/useEditorExit';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { FieldCell, FieldRow } from '@/ui/fields/FieldRow';
import { Card } from '@/ui/page/Card';
import { EditorFrame } from '@/ui/page/EditorFrame';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Section } from '@/ui/page/Section';
import { SideBySide } from '@/ui/page/SideBySide';
import { Wrap } from '@/ui/page/Wrap';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { Sheet } from '@/ui/sheets/Sheet';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { CustomSizeSheet } from './CustomSizeSheet';
import { GenerateSheet } from './GenerateSheet';
import { LabelBox } from './LabelBox';
import { LabelFormCard } from './LabelFormCard';
import { LabelItemSheet } from './LabelItemSheet';
import { LabelList } from './LabelList';
import { LabelPages } from './LabelPages';
import { LabelPickSheets } from './LabelPickSheets';
import { LabelRowSheet } from './LabelRowSheet';
import { LabelSettingsSheet } from './LabelSettingsSheet';
import { slotLabel } from './slotLabel';

/**
 * One value for all these sheets, so two of them cannot be open at once. The slot and edit sheets
 * also carry what they are about. A row is held by its key, not as an object, so the sheet shows
 * the row's current content after an edit.
 */
type OpenSheet =
  | { readonly kind: 'item' | 'settings' | 'custom' | 'preview' }
  | { readonly kind: 'slot'; readonly slot: number }
  | { readonly kind: 'edit'; readonly key: string };

/**
 * Stands for "no field" in the option list, whose values are strings. When it is picked, the
 * search in `settings.fields` finds nothing, and `chooseField` gets null.
 */
const NO_FIELD = 'none';

/** In a browser, the label's preview stays in view beside the form while the user fills in the lower fields. */
const staysInView: object | false = Platform.OS === 'web' && { position: 'sticky', top: 0 };

const screenStyles = themed(({ space }) => ({
  total: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  totalText: { flex: 1 },
}));

/** The page for barcode labels. The user designs the labels of several items, and prints them together. */
export function BarcodeGeneratorScreen() {
  const styles = useStyles(screenStyles);
  const t = useT();
  const [sheet, setSheet] = useState<OpenSheet | null>(null);
  // A count and not a flag: a second refusal in a row still changes the value given to
  // `EditorFrame`, from 1 to 2, whereas a flag would stay true.
  const [refusals, setRefusals] = useState(0);
  // The hook is told whether the item sheet is open, as that state lives in this screen. This is
  // why `sheet` has to be declared before the model.
  const model = useBarcodeGenerator({ picking: sheet?.kind === 'item' });
  // Takes the model's `dirty` state and the way back. The back button calls `exit.back`, and the
  // confirmation at the end of the screen is shown while `exit.asking` is true.
  const exit = useEditorExit(model.dirty, useGoBack(paths.items));
  const { read, settings, form, fieldOptions } = model;

  const close = () => setSheet(null);
  // Also used when the custom size sheet closes, so the user returns to the settings from which it
  // was opened, not to the form.
  const openSettings = () => setSheet({ kind: 'settings' });
  // Keeps the same identity across renders, so it does not by itself make the list's rows redraw.
  // The empty dependency list is correct because React never changes `setSheet`.
  const editRow = useCallback((key: string) => setSheet({ kind: 'edit', key }), []);
  // Searched again on every render. If the row no longer exists, the result is undefined and the
  // edit sheet disappears, although `sheet` still holds the key.
  const editedRow = sheet?.kind === 'edit' && model.rows.find(({ key }) => key === sheet.key);
  // Until the shop's settings are loaded, labels would get the wrong size.
  const ready = !read.isLoading && !read.error;

  // Evaluates to false until the settings are loaded, so the header has no settings button before
  // that.
  const actions = ready && (
    <Button variant="ghost" icon="settings" accessibilityLabel={t('barcode_openSettings')} onPress={openSettings} />
  );
  // Also false until the settings are ready. Both buttons depend on `model.canPreview`. The
  // preview is a sheet of this screen, but generating is opened in the model, so `close` has no
  // effect on it.
  const footer = ready && (
    <>
      <View style={styles.total}>
        <Icon name="info" size={16} />
        <Text variant="label" style={styles.totalText}>
          {t('barcode_needLabels', { count: model.totalLabels })}
        </Text>
      </View>
      <SideBySide>
        <Button
          variant="secondary"
          icon="eye"
          label={t('barcode_preview')}
          disabled={!model.canPreview}
          onPress={() => setSheet({ kind: 'preview' })}
        />
        <Button
          icon="printer"
          label={t('barcode_generate')}
          disabled={!model.canPreview}
          onPress={() => model.generate.setOpen(true)}
        />
      </SideBySide>
    </>
  );

  // The sheets for item, slot, settings, custom size and row are mounted only while open, so state
  // kept inside them starts afresh each time. The preview sheet stays mounted and gets `open`
  // instead. Until an item is chosen, the label box shows a sample in the current size. The sheets
  // are siblings of the frame, so they do not depend on `ready`.
  return (
    <>
      <EditorFrame title={t('barcode_title')} onBack={exit.back} actions={actions} footer={footer} refusals={refusals}>
        {read.error ? <ReadFailed error={read.error} retry={read.retry} /> : read.isLoading && <Loading />}
        {ready && (
          <>
            <Wrap>
              <Chip
                on={false}
                icon="printer"
                label={`${t(`settingOption_${settings.printer}`)} · ${settings.sizeName}`}
                onPress={openSettings}
              />
            </Wrap>
            <FieldRow>
              <FieldCell width={350}>
                <LabelFormCard
                  model={model}
                  onPickItem={() => setSheet({ kind: 'item' })}
                  onChooseField={(slot) => setSheet({ kind: 'slot', slot })}
                  onRefused={() => setRefusals(refusals + 1)}
                />
              </FieldCell>
              <FieldCell width={270}>
                <Card style={staysInView}>
                  <Section title={t('barcode_design')}>
                    <LabelBox
                      picture={form.item ? model.preview : formSampleLabel(settings.size, t)}
                      maxWidth={360}
                      maxHeight={220}
                    />
                    <Note icon="info" tone="info">
                      {t('barcode_designTip')}
                    </Note>
                  </Section>
                </Card>
              </FieldCell>
            </FieldRow>
            <LabelList rows={model.rows} onEdit={editRow} onDelete={model.deleteRow} />
          </>
        )}
      </EditorFrame>

      {sheet?.kind === 'item' && <LabelItemSheet model={model} onClose={close} />}
      {sheet?.kind === 'slot' && (
        <OptionSheet
          open
          title={t('barcode_chooseField', { slot: slotLabel(t, sheet.slot) })}
          options={[
            { value: NO_FIELD, label: t('barcode_none') },
            ...fieldOptions.map(({ field, name }) => ({ value: field, label: name })),
          ]}
          value={form.slots[sheet.slot]?.field ?? NO_FIELD}
          onPick={(value) => model.chooseField(sheet.slot, settings.fields.find((field) => field === value) ?? null)}
          onClose={close}
        />
      )}
      {sheet?.kind === 'settings' && (
        <LabelSettingsSheet settings={settings} onCustomSize={() => setSheet({ kind: 'custom' })} onClose={close} />
      )}
      {sheet?.kind === 'custom' && <CustomSizeSheet onSave={settings.addCustomSize} onClose={openSettings} />}
      {editedRow && <LabelRowSheet row={editedRow} onEdit={model.editCell} onClose={close} />}
      <Sheet open={sheet?.kind === 'preview'} title={t('barcode_previewTitle')} onClose={close}>
        <Text variant="muted">{settings.sizeName}</Text>
        <LabelPages model={model} />
      </Sheet>
      <LabelPickSheets model={model} />
      <GenerateSheet model={model} />
      <ConfirmSheet
        open={exit.asking}
        danger
        title={t('barcode_discardTitle')}
        body={t(model.discardMessage)}
        confirmLabel={t('ok')}
        onConfirm={() => exit.leave()}
        onClose={exit.keepEditing}
      />
    </>
  );
}
