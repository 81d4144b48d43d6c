/*
 * Shows the camera, or the reason why there is none, in a full-screen dialog with a title bar
 * above and a panel below. `useCameraScanner` holds the state, and its result is handed down as
 * `scanner`; the parts here keep no state of their own. Codes travel from the preview to
 * `scanner.handle`, and come back as `scanner.values` for the list in continuous mode.
 * `scanner.view` decides which body is drawn and whether the torch button appears.
 */
import { lazy, Suspense } from 'react';
import { ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '@/core/messages/useT';
import { type CameraScannerOptions, type ScannedCode, useCameraScanner } from '@/core/scanner/cameraScanner';
import { Button } from '../controls/Button';
import { Dialog } from '../sheets/Dialog';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';

/**
 * Loaded on the first render of `Camera`, so the camera's code isn't fetched while permission is
 * still being checked or has been denied.
 */
const CameraPreview = lazy(() => import('./CameraPreview'));

interface CameraScannerProps extends CameraScannerOptions {
  readonly title: string;
}

/**
 * Derived from the hook, so that the parts below follow when its result changes.
 */
type Scanner = ReturnType<typeof useCameraScanner>;

/**
 * `aim` takes its height from its width: in a body 400 wide, it is 312 wide and 195 high. It
 * ignores touches, which would otherwise stop at the frame. `codes` may not grow and ends at 160,
 * so that a long list scrolls instead of squeezing the camera picture.
 */
const scannerStyles = themed(({ colors, radius, space }) => ({
  page: { flex: 1, backgroundColor: colors.bg },
  bar: { flexDirection: 'row', alignItems: 'center', gap: space[2], padding: space[2] },
  title: { flex: 1 },
  body: { flex: 1, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  aim: {
    width: '78%',
    aspectRatio: 1.6,
    borderWidth: 3,
    borderColor: colors.primary,
    borderRadius: radius.lg,
    pointerEvents: 'none',
  },
  words: { alignItems: 'center', gap: space[3], maxWidth: 420, padding: space[6] },
  centred: { textAlign: 'center' },
  panel: { gap: space[3], padding: space[4] },
  codes: { maxHeight: 160, flexGrow: 0 },
  code: { flexDirection: 'row', alignItems: 'center', gap: space[2], paddingVertical: space[1] },
  value: { flex: 1, fontVariant: ['tabular-nums'] },
  refused: { color: colors.warning },
}));

/**
 * The preview fills the body behind the frame, so it must come before the frame to be drawn below
 * it. While the preview's code loads, `Suspense` has no fallback and the frame stands alone.
 */
function Camera({ scanner }: { scanner: Scanner }) {
  const styles = useStyles(scannerStyles);
  return (
    <>
      <Suspense>
        <CameraPreview torch={scanner.torch} onCode={(code) => void scanner.handle(code)} />
      </Suspense>
      <View style={styles.aim} />
    </>
  );
}

/**
 * Covers each `view` other than 'camera'. After a denial, the user may get a button to ask again,
 * one to open the settings, or both. The settings button is primary if it stands alone, and
 * secondary beside the other, so that one button stands out.
 */
function NoCamera({ scanner }: { scanner: Scanner }) {
  const styles = useStyles(scannerStyles);
  const t = useT();
  return (
    <View style={styles.words}>
      <Icon name="camera" size={56} strokeWidth={1.5} />
      {scanner.view === 'denied' ? (
        <>
          <Text variant="heading" accessibilityRole="alert" style={styles.centred}>
            {t('scan_deniedTitle')}
          </Text>
          <Text variant="muted" style={styles.centred}>
            {t('scan_deniedBody')}
          </Text>
          {scanner.canAskAgain && (
            <Button icon="camera" label={t('scan_allow')} onPress={() => void scanner.askAgain()} />
          )}
          {scanner.openSettings && (
            <Button
              icon="settings"
              label={t('scan_openSettings')}
              variant={scanner.canAskAgain ? 'secondary' : 'primary'}
              onPress={scanner.openSettings}
            />
          )}
        </>
      ) : (
        <Text variant="muted" style={styles.centred}>
          {t(scanner.view === 'checking' ? 'scan_checking' : 'scan_unavailable')}
        </Text>
      )}
    </View>
  );
}

/**
 * A refused code stays in the list with a warning and a text, so the user sees that it was read
 * but not taken. The text also tells this to those who can't see the icon's colour.
 */
function Code({ code }: { code: ScannedCode }) {
  const styles = useStyles(scannerStyles);
  const { colors } = useTheme();
  const t = useT();
  return (
    <View style={styles.code}>
      <Icon name={code.ok ? 'check' : 'alert'} size={18} color={code.ok ? colors.success : colors.warning} />
      <Text numberOfLines={1} style={styles.value}>
        {code.value}
      </Text>
      {!code.ok && (
        <Text variant="label" style={styles.refused}>
          {t('scan_notTaken')}
        </Text>
      )}
    </View>
  );
}

/**
 * In single mode, this shows at most the hint. The count leaves out refused codes: with three
 * codes in the list, one of them refused, it says 2. Keys count from the end of the list, since
 * new codes join in front: three codes have the keys 3, 2 and 1, and a fourth gets 4 while the
 * others keep theirs.
 */
function Panel({ scanner }: { scanner: Scanner }) {
  const styles = useStyles(scannerStyles);
  const t = useT();
  const { mode, values, view } = scanner;
  const continuous = mode === 'continuous';
  return (
    <>
      {view === 'camera' && (
        <Text variant="muted" style={styles.centred}>
          {t(continuous ? 'scan_hintContinuous' : 'scan_hintSingle')}
        </Text>
      )}
      {continuous && values.length > 0 && (
        <>
          <Text variant="heading" accessibilityLiveRegion="polite">
            {t('scan_count', { count: values.filter(({ ok }) => ok).length })}
          </Text>
          <ScrollView style={styles.codes}>
            {values.map((code, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: codes join in front, and the same one may come twice
              <Code key={values.length - index} code={code} />
            ))}
          </ScrollView>
        </>
      )}
      {continuous && <Button variant="success" icon="check" label={t('scan_done')} onPress={scanner.close} />}
    </>
  );
}

/**
 * The dialog covers the whole screen, so the safe area is kept free here. The close button and the
 * dialog's own close request both end in `scanner.close`.
 */
function OpenScanner({ title, scanner }: { title: string; scanner: Scanner }) {
  const styles = useStyles(scannerStyles);
  const insets = useSafeAreaInsets();
  const t = useT();
  const { torch, view } = scanner;
  return (
    <Dialog title={title} onClose={scanner.close}>
      <View style={[styles.page, { paddingTop: insets.top, paddingBottom: insets.bottom }]}>
        <View style={styles.bar}>
          <Button variant="ghost" icon="x" accessibilityLabel={t('close')} onPress={scanner.close} />
          <Text variant="heading" numberOfLines={1} style={styles.title}>
            {title}
          </Text>
          {view === 'camera' && (
            <Button
              variant={torch ? 'soft' : 'ghost'}
              icon={torch ? 'flashlight' : 'flashlight-off'}
              accessibilityLabel={t('scan_torch')}
              accessibilityState={{ selected: torch }}
              onPress={scanner.toggleTorch}
            />
          )}
        </View>
        <View style={styles.body}>
          {view === 'camera' ? <Camera scanner={scanner} /> : <NoCamera scanner={scanner} />}
        </View>
        <View style={styles.panel}>
          <Panel scanner={scanner} />
        </View>
      </View>
    </Dialog>
  );
}

/** Scans barcodes and QR codes with the device's camera, full screen. */
export function CameraScanner({ title, ...options }: CameraScannerProps) {
  // Runs even while the scanner is closed, since a hook may not be called conditionally. The hook
  // receives `open` among its options.
  const scanner = useCameraScanner(options);
  // `Dialog` covers the screen as long as it is mounted, so mounting and unmounting it is what
  // opens and closes the scanner.
  return options.open ? <OpenScanner title={title} scanner={scanner} /> : null;
}
