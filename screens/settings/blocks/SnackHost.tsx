import { createContext, type ReactNode, useCallback, useContext, useEffect, useMemo, useState } from 'react';
import { Animated, KeyboardAvoidingView, Platform, StyleSheet, View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { SaveResult } from '@/core/settings/useSaveFeedback';
import { Touchable } from '@/ui/controls/Touchable';
import { useBottomRoom } from '@/ui/page/bottomRoom';
import { Sheet, type SheetProps } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

export interface Snack {
  /** Finished text in the user's language. */
  readonly message: string;
  readonly tone: 'ok' | 'error';
  readonly action?: { readonly label: string; readonly onPress: () => void };
}

interface Shown {
  readonly snack: Snack | null;
  readonly opacity: Animated.Value;
  readonly hide: () => void;
  /** Hides the snackbar on the page while a dialog shows it. Returns a function that shows it on the page again. */
  readonly cover: () => () => void;
}

const timesMs = { fadeIn: 150, plain: 1800, withAction: 6000, fadeOut: 200 };

const ShowContext = createContext<(snack: Snack) => void>(() => {});
const ShownContext = createContext<Shown | null>(null);

/** Returns a function that shows a message in the nearest `SnackHost`. */
export const useSnack = () => useContext(ShowContext);

/**
 * Returns a function that shows the result of a save. It ignores null, which means that nothing was saved yet, e.g.
 * because the user is asked first.
 */
export function useNotify(): (result?: SaveResult | null) => void {
  const show = useSnack();
  const t = useT();
  return (result) => {
    if (result)
      show({ message: t(result.ok ? result.message : result.error.message), tone: result.ok ? 'ok' : 'error' });
  };
}

const snackStyles = themed(({ borderWidth, colors, fontWeight, radius, space, target }) => ({
  host: { flex: 1 },
  layer: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'flex-end',
    paddingHorizontal: space[4],
    pointerEvents: 'box-none',
  },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    width: '100%',
    maxWidth: 560,
    minHeight: target.min,
    paddingHorizontal: space[4],
    backgroundColor: colors.surfaceRaised,
    borderRadius: radius.md,
    borderWidth,
    borderColor: colors.borderStrong,
    boxShadow: '0 4px 16px rgba(0, 0, 0, 0.18)',
  },
  // Lets taps through: the snackbar may cover the next switch.
  untouchable: { pointerEvents: 'none' },
  message: { flex: 1, paddingVertical: space[2] },
  action: { minHeight: target.min, minWidth: target.min, alignItems: 'center', justifyContent: 'center' },
  actionLabel: { color: colors.primary, fontWeight: fontWeight.semibold },
}));

function SnackBar({ shown: { snack, opacity, hide }, bottom }: { shown: Shown; bottom: number }) {
  const styles = useStyles(snackStyles);
  const { colors } = useTheme();
  const action = snack?.action;
  return (
    <KeyboardAvoidingView behavior="padding" accessibilityLiveRegion="polite" style={styles.layer}>
      {snack && (
        <Animated.View
          role="status"
          style={[styles.bar, !action && styles.untouchable, { opacity, marginBottom: bottom }]}
        >
          {snack.tone === 'ok' ? (
            <Icon name="check" size={20} color={colors.success} />
          ) : (
            <Icon name="alert" size={20} color={colors.danger} />
          )}
          <Text style={styles.message}>{snack.message}</Text>
          {action && (
            <Touchable
              accessibilityRole="button"
              style={styles.action}
              onPress={() => {
                hide();
                action.onPress();
              }}
            >
              <Text style={styles.actionLabel}>{action.label}</Text>
            </Touchable>
          )}
        </Animated.View>
      )}
    </KeyboardAvoidingView>
  );
}

/** Wraps a screen, and shows messages over it in a snackbar, e.g. that a change was saved. */
export function SnackHost({ children }: { readonly children?: ReactNode }) {
  const styles = useStyles(snackStyles);
  const bottom = useBottomRoom() + useTheme().space[4];
  const [snack, setSnack] = useState<Snack | null>(null);
  const [opacity] = useState(() => new Animated.Value(0));
  const [covers, setCovers] = useState(0);

  useEffect(() => {
    if (!snack) return opacity.setValue(0);
    const fade = (toValue: number, duration: number) =>
      Animated.timing(opacity, { toValue, duration, useNativeDriver: Platform.OS !== 'web' }).start();
    fade(1, timesMs.fadeIn);
    let timer = setTimeout(
      () => {
        fade(0, timesMs.fadeOut);
        timer = setTimeout(() => setSnack(null), timesMs.fadeOut);
      },
      snack.action ? timesMs.withAction : timesMs.plain,
    );
    return () => clearTimeout(timer);
  }, [snack, opacity]);

  // Copied, so that the same snack gets its full time when it is shown again.
  const show = useCallback((next: Snack) => setSnack({ ...next }), []);
  const cover = useCallback(() => {
    setCovers((count) => count + 1);
    return () => setCovers((count) => count - 1);
  }, []);
  const shown = useMemo(() => ({ snack, opacity, cover, hide: () => setSnack(null) }), [snack, opacity, cover]);

  return (
    <ShowContext value={show}>
      <ShownContext value={shown}>
        <View style={styles.host}>
          {children}
          {covers === 0 && <SnackBar shown={shown} bottom={bottom} />}
        </View>
      </ShownContext>
    </ShowContext>
  );
}

/** Shows the snackbar of the `SnackHost` inside a dialog, because the dialog covers the snackbar on the page. */
export function SnackOver({ bottom }: { readonly bottom: number }) {
  const shown = useContext(ShownContext);
  const cover = shown?.cover;
  useEffect(() => cover?.(), [cover]);
  return shown && <SnackBar shown={shown} bottom={bottom} />;
}

/**
 * A sheet that shows the snackbar of the `SnackHost` in front of itself, e.g. with the reason why a save was refused.
 */
export function SnackSheet(sheet: Omit<SheetProps, 'messages'>) {
  return <Sheet {...sheet} messages={(bottom) => <SnackOver bottom={bottom} />} />;
}
