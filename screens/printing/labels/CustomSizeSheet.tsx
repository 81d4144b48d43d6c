/*
 * Collects the name and measures of a new label size as typed text and shows a sample as soon as
 * they give a usable label. The draft is the single source: the sides, the visible fields and the
 * permission to save are derived from it on every render. Saving hands the draft to `onSave`.
 * Success closes the sheet, while a refusal keeps it open with the draft intact and shows the
 * message.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { type CustomSizeDraft, draftLabelSides, isBadMm } from '@/features/printing/labels/barcodeSettings';
import { sizeSampleLabel } from '@/features/printing/labels/labelPictures';
import type { BarcodeGeneratorModel } from '@/features/printing/labels/useBarcodeGenerator';
import { useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { useErrorMark } from '@/ui/fields/errorReveal';
import { FieldCell, FieldRow } from '@/ui/fields/FieldRow';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { SideBySide } from '@/ui/page/SideBySide';
import { Wrap } from '@/ui/page/Wrap';
import { Note } from '@/ui/text/Note';
import { FormSheet } from '../../shared/page/FormSheet';
import { LabelBox } from './LabelBox';

interface CustomSizeSheetProps {
  readonly onSave: BarcodeGeneratorModel['settings']['addCustomSize'];
  readonly onClose: () => void;
}

/**
 * All values are text, even the numbers, so that half-typed or invalid input can stay in the
 * fields. Starting with one label per row means that the gap field is hidden at first.
 */
const emptyDraft: CustomSizeDraft = { name: '', perRow: '1', widthMm: '', heightMm: '', gapMm: '' };

/**
 * Mounted only while there is a refusal, which is why the error mark is always given true.
 */
function Refusal({ text }: { readonly text: string }) {
  return (
    <View ref={useErrorMark(true)} accessibilityRole="alert">
      <Note icon="alert" tone="danger">
        {text}
      </Note>
    </View>
  );
}

/** Adds a label size of the shop's own. The sheet is open while it is mounted. */
export function CustomSizeSheet({ onSave, onClose }: CustomSizeSheetProps) {
  const t = useT();
  const [draft, setDraft] = useState(emptyDraft);
  // `times` counts the refusals, so that the same message twice in a row still changes what the
  // form sheet receives.
  const [refusal, setRefusal] = useState<{ message: PlainMessageId; times: number }>();
  // Makes one handler per field. The update builds on the latest draft, so two changes before the
  // next render do not overwrite each other.
  const change = (name: keyof CustomSizeDraft) => (text: string) => setDraft((before) => ({ ...before, [name]: text }));
  // Null as long as the draft gives no usable label. This hides the sample and blocks saving.
  const sides = draftLabelSides(draft);
  const hasGap = draft.perRow !== '1';
  // A name of spaces alone does not count. The same condition guards both ways to save: the button
  // is disabled, and the form sheet gets no `onSave`.
  const canSave = draft.name.trim() !== '' && sides !== null;

  // The first refusal sets `times` to 0 + 1 = 1, the next one to 2. The gap is blanked in a copy,
  // so the typed value is still in the draft if the user goes back to two labels per row.
  const { busy, run } = useAction(async () => {
    // With one label per row, the field for the gap is hidden. An invalid value in it must not prevent saving.
    const result = await onSave(hasGap ? draft : { ...draft, gapMm: '' });
    if (result.ok) onClose();
    else setRefusal({ message: result.message, times: (refusal?.times ?? 0) + 1 });
  });

  // Called as a plain function, not used as a component. A component defined inside this one would
  // be a new type on every render, and React would remount the input, which would lose the focus
  // while typing.
  function lengthField(name: keyof CustomSizeDraft, label: PlainMessageId) {
    const isRefused = isBadMm(draft[name]);
    return (
      <FieldCell width={140}>
        <FieldWithHelp label={t(label)} error={isRefused ? t('err_numberInvalid') : undefined}>
          <NumberInput value={draft[name]} invalid={isRefused} onChangeText={change(name)} />
        </FieldWithHelp>
      </FieldCell>
    );
  }
  const footer = (
    <SideBySide>
      <Button icon="save" label={t('barcode_customSave')} busy={busy} disabled={!canSave} onPress={() => void run()} />
    </SideBySide>
  );

  return (
    <FormSheet
      open
      title={t('barcode_createCustomSize')}
      footer={footer}
      busy={busy}
      refusals={refusal?.times}
      onSave={canSave ? () => void run() : undefined}
      onClose={onClose}
    >
      <Note icon="info" tone="info">
        {t('barcode_customTip')}
      </Note>
      <FieldWithHelp label={t('barcode_customName')}>
        <Input maxLength={40} value={draft.name} onChangeText={change('name')} />
      </FieldWithHelp>
      <FieldWithHelp label={t('barcode_customPerRow')}>
        <Wrap label={t('barcode_customPerRow')}>
          {['1', '2', '3', '4', '5'].map((count) => (
            <Chip key={count} radio on={count === draft.perRow} label={count} onPress={() => change('perRow')(count)} />
          ))}
        </Wrap>
      </FieldWithHelp>
      <FieldRow>
        {lengthField('widthMm', 'barcode_customWidth')}
        {lengthField('heightMm', 'barcode_customHeight')}
        {hasGap && lengthField('gapMm', 'barcode_customGap')}
      </FieldRow>
      {refusal && <Refusal text={t(refusal.message)} />}
      {sides && (
        <FieldWithHelp label={t('barcode_customPreview')}>
          <LabelBox picture={sizeSampleLabel(sides, t)} maxWidth={240} maxHeight={200} />
        </FieldWithHelp>
      )}
    </FormSheet>
  );
}
