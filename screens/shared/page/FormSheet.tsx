import { type ComponentType, useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDropQuestion } from '@/features/shared/editing/useDropQuestion';
import { TypedContext } from '@/ui/fields/TypedContext';
import { Sheet, type SheetProps } from '@/ui/sheets/Sheet';
import { UnsavedSheet } from '@/ui/sheets/UnsavedSheet';
import { useShortcuts } from './useShortcuts';

interface FormSheetProps extends SheetProps {
  /** Absent while the form can't be saved. */
  readonly onSave?: () => void;
  /** Replaces `Sheet`, e.g. by one that shows snackbars. */
  readonly as?: ComponentType<SheetProps>;
}

const nothing = () => {};

/** Takes no room in the sheet, not even the gap between its fields. Has a height, because `useShortcuts` needs one. */
const styles = StyleSheet.create({ mark: { position: 'absolute', width: 1, height: 1 } });

/** Saves the form around it with the keyboard shortcut for "Save". */
function SaveKey({ onSave }: Pick<FormSheetProps, 'onSave'>) {
  return <View ref={useShortcuts({ 'record.save': onSave })} style={styles.mark} />;
}

/**
 * A sheet with a form. Once something is typed, it asks before it closes without saving, e.g. after a tap beside it.
 */
export function FormSheet({ onSave, as: Frame = Sheet, children, ...sheet }: FormSheetProps) {
  const [typed, setTyped] = useState(false);
  const markTyped = useCallback(() => setTyped(true), []);
  if (typed && !sheet.open) setTyped(false);
  const { close, question } = useDropQuestion({ typed, save: onSave ?? nothing, close: sheet.onClose });
  return (
    <>
      <Frame {...sheet} onClose={close}>
        <TypedContext value={markTyped}>{children}</TypedContext>
        <SaveKey onSave={sheet.busy ? undefined : onSave} />
      </Frame>
      <UnsavedSheet {...question} name={sheet.title} onSave={onSave && question.onSave} />
    </>
  );
}
