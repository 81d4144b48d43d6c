import { useEffect, useSyncExternalStore } from 'react';
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Button } from '../controls/Button';
import { useCovered } from '../page/bottomRoom';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { SlideIn } from './SlideIn';
import { type SnackbarMessage, snackbar } from './snackbar';

/** A message with an action, such as "Undo", stays longer, so that there is time to read it and decide. */
const durationMs = { plain: 3500, withAction: 7000 };

const tones = {
  neutral: { icon: 'info', color: 'textMuted' },
  success: { icon: 'check', color: 'success' },
  danger: { icon: 'alert', color: 'danger' },
} as const;

const hostStyles = themed(({ borderWidth, colors, radius, space }) => ({
  host: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'flex-end',
    paddingHorizontal: space[4],
    pointerEvents: 'box-none',
  },
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: space[3],
    width: '100%',
    maxWidth: 560,
    minHeight: 56,
    paddingLeft: space[4],
    paddingRight: space[1],
    paddingVertical: space[1],
    backgroundColor: colors.surfaceRaised,
    borderRadius: radius.md,
    borderWidth,
    borderColor: colors.borderStrong,
    boxShadow: '0 4px 16px rgba(0, 0, 0, 0.18)',
  },
  // A long action button wraps below the text. Beside it, a phone would have room for only one word on each line.
  text: { flexGrow: 1, flexShrink: 1, flexBasis: 160, paddingVertical: space[1] },
  button: { marginLeft: 'auto' },
  detail: { color: colors.textMuted },
}));

const hideIfCurrent = ({ id }: SnackbarMessage) => {
  if (snackbar.current()?.id === id) snackbar.hide();
};

function Bar({ message, bottom }: { message: SnackbarMessage; bottom: number }) {
  const styles = useStyles(hostStyles);
  const { colors } = useTheme();
  const t = useT();
  const { icon, color } = tones[message.tone];
  const { action } = message;

  function act() {
    action?.onPress();
    // The action may have shown a new message, which must stay.
    hideIfCurrent(message);
  }

  return (
    <SlideIn style={[styles.bar, { marginBottom: bottom }]} accessibilityRole="alert" accessibilityLiveRegion="polite">
      <Icon name={icon} size={20} color={colors[color]} />
      <View style={styles.text}>
        <Text>{message.message}</Text>
        {message.detail && (
          <Text variant="caption" numberOfLines={3} style={styles.detail}>
            {message.detail}
          </Text>
        )}
      </View>
      {action ? (
        <Button
          variant="ghost"
          icon={action.icon ?? 'restore'}
          label={action.label}
          style={styles.button}
          onPress={act}
        />
      ) : (
        <Button variant="ghost" label={t('close')} style={styles.button} onPress={snackbar.hide} />
      )}
    </SlideIn>
  );
}

interface SnackbarHostProps {
  /** Distance from the bottom edge, e.g. to stay clear of a tab bar or buttons. */
  readonly bottom?: number;
}

const MARGIN = 16;

/**
 * Shows the app's current snackbar message. `Page` and `EditorFrame` contain it, and a `Sheet` does if its `snackbar`
 * is set.
 */
export function SnackbarHost({ bottom = MARGIN }: SnackbarHostProps) {
  const styles = useStyles(hostStyles);
  const covered = useCovered();
  const clear = covered > 0 ? Math.max(bottom, covered + MARGIN) : bottom;
  const message = useSyncExternalStore(snackbar.subscribe, snackbar.current, snackbar.current);

  useEffect(() => {
    if (!message || message.stays) return;
    const wait = message.action ? durationMs.withAction : durationMs.plain;
    const timer = setTimeout(() => hideIfCurrent(message), wait);
    return () => clearTimeout(timer);
  }, [message]);

  // Moves up with the keyboard, because errors of a form appear while the keyboard is open.
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.host}>
      {message && <Bar key={message.id} message={message} bottom={clear} />}
    </KeyboardAvoidingView>
  );
}
