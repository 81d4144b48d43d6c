import { type RefObject, useEffect, useRef, useState } from 'react';
import { type TextInputInstance, View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useScannerAvailable } from '@/core/scanner/cameraScanner';
import { useCodeScanner } from '@/core/scanner/codeScanner';
import { useLayoutClass } from '@/core/theme/accessors';
import { useDropQuestion } from '@/features/shared/editing/useDropQuestion';
import { trackKindTitle } from '@/features/stock/tracking/trackingSettings';
import type { SerialDialog } from '@/features/stock/tracking/useSerialDialog';
import { Button } from '@/ui/controls/Button';
import { useErrorMark } from '@/ui/fields/errorReveal';
import { Input } from '@/ui/fields/Input';
import { selectText } from '@/ui/fields/selectText';
import { ReadFailed } from '@/ui/page/PageStates';
import { SideBySide } from '@/ui/page/SideBySide';
import { CameraScanner } from '@/ui/scanner/CameraScanner';
import { Sheet } from '@/ui/sheets/Sheet';
import { UnsavedSheet } from '@/ui/sheets/UnsavedSheet';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { HandScanner } from '../../shared/scanning/HandScanner';
import { SerialRows } from './SerialRows';
import { TrackedItemName } from './TrackedItemName';

/**
 * The longest pause between two keys of one scanned serial number. A number that was typed earlier is added on its own.
 */
const SCANNER_PAUSE_MS = 500;

const sheetStyles = themed(({ colors, space }) => ({
  entry: { gap: space[2] },
  line: { flexDirection: 'row', gap: space[2] },
  field: { flex: 1 },
  error: { color: colors.danger },
  counter: { fontVariant: ['tabular-nums'] },
}));

interface SerialEntryProps {
  readonly dialog: SerialDialog;
  readonly input: RefObject<TextInputInstance | null>;
  /** Adds the entered number. */
  readonly add: () => void;
}

function SerialEntry({ dialog, input, add }: SerialEntryProps) {
  const styles = useStyles(sheetStyles);
  const { colors } = useTheme();
  const t = useT();
  const hasCamera = useScannerAvailable();
  const [scanning, setScanning] = useState(false);
  // The text box gets the focus for a hand scanner, unless a phone's keyboard would cover the list of serial numbers.
  const hasFocusAtFirst = useLayoutClass() !== 'compact' || !dialog.checklist;
  const { entry, entryError, label, counter } = dialog;
  const mark = useErrorMark(entryError !== null);

  // Empties the text box after each added number. A hand scanner can type a number and press Enter before the next
  // render: `entry` is then unchanged, and React leaves the typed text in the box.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the count changes with each added number
  useEffect(() => {
    if (entry === '') input.current?.clear();
  }, [counter.entered]);

  return (
    <View ref={mark} style={styles.entry}>
      <View style={styles.line}>
        <View style={styles.field}>
          <Input
            ref={input}
            autoFocus={hasFocusAtFirst}
            accessibilityLabel={t('bs_serialEntry', { label })}
            placeholder={t('bs_serialEntry', { label })}
            autoCapitalize="characters"
            autoComplete="off"
            autoCorrect={false}
            returnKeyType="done"
            submitBehavior="submit"
            blurOnSubmit={false}
            invalid={entryError !== null}
            value={entry}
            onChangeText={dialog.setEntry}
            onSubmitEditing={add}
            onKeyPress={(event) => {
              // Some scanners end a number with Tab. If Tab left the box, the next number would be lost.
              if (event.nativeEvent.key !== 'Tab' || entry.trim() === '' || entryError) return;
              event.preventDefault();
              add();
            }}
            right={!hasCamera && <Icon name="barcode" size={20} color={colors.textSubtle} />}
            button={
              hasCamera && (
                <Button
                  variant="ghost"
                  icon="camera"
                  accessibilityLabel={t('scan_camera')}
                  onPress={() => setScanning(true)}
                />
              )
            }
          />
        </View>
        <Button variant="secondary" icon="check" label={t('bs_serialAdd')} onPress={() => dialog.add()} />
      </View>
      {entryError && (
        <Text variant="caption" accessibilityRole="alert" style={styles.error}>
          {t(entryError)}
        </Text>
      )}
      <Text variant="label" accessibilityLiveRegion="polite" style={styles.counter}>
        {t('bs_serialCounter', counter)}
      </Text>
      <CameraScanner
        open={scanning}
        mode="continuous"
        title={t('scan_titleSerial', { label })}
        onScan={dialog.add}
        onClose={() => setScanning(false)}
      />
    </View>
  );
}

interface SerialSheetProps {
  readonly dialog: SerialDialog;
  /** In a browser, called with each scanned code. It may be that of the next item, and not a serial number. */
  readonly onScan?: (code: string) => void;
}

function OpenSerialSheet({ dialog, onScan }: SerialSheetProps) {
  const t = useT();
  const [refusals, setRefusals] = useState(0);
  const input = useRef<TextInputInstance>(null);

  /** Adds the entered number. A refused one is selected: a slow scanner would join the next number to it. */
  function add() {
    if (!dialog.add()) selectText?.(input.current);
  }

  // Takes each scanned number, wherever the focus is: some scanners end a code with Tab, which leaves the text box. A
  // typed number that is still in the box is added first. A refused one is replaced, and never joined with the next.
  const scanner = useCodeScanner((code) => {
    dialog.add();
    dialog.setEntry(code);
    add();
    onScan?.(code);
  }, SCANNER_PAUSE_MS);
  const { ready, error, label, typed } = dialog;
  const save = () => void (dialog.save() || setRefusals(refusals + 1));
  const { close, question } = useDropQuestion({ typed, save, close: dialog.cancel });
  const footer = (
    <SideBySide>
      <Button variant="secondary" label={t('close')} onPress={close} />
      <Button variant="success" icon="check" label={t('bs_save')} disabled={!ready} onPress={save} />
    </SideBySide>
  );
  const title = t('bs_dialogSerialsTitle', { type: t(trackKindTitle(dialog.kind)), label });
  const waiting = error ? <ReadFailed error={error} retry={dialog.retry} /> : <Text variant="muted">…</Text>;
  return (
    <HandScanner scanner={scanner} sheet="serials">
      <Sheet open title={title} onClose={close} footer={footer} refusals={refusals}>
        <TrackedItemName name={dialog.itemName} />
        <SerialEntry dialog={dialog} input={input} add={add} />
        {ready ? <SerialRows dialog={dialog} /> : waiting}
      </Sheet>
      <UnsavedSheet {...question} name={[dialog.itemName, label].filter(Boolean).join(' · ')} />
    </HandScanner>
  );
}

export function SerialSheet(props: SerialSheetProps) {
  return props.dialog.open ? <OpenSerialSheet {...props} /> : null;
}
