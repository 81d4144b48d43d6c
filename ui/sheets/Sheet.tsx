import { type ReactNode, useEffect } from 'react';
import { KeyboardAvoidingView, ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Touchable } from '../controls/Touchable';
import { ErrorMarksContext, useErrorReveal } from '../fields/errorReveal';
import { Frozen } from '../fields/Frozen';
import { TypedContext } from '../fields/TypedContext';
import { Footer } from '../page/Footer';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { themed, useStyles } from '../theme/useStyles';
import { Dialog } from './Dialog';
import { SlideIn } from './SlideIn';
import { SnackbarHost } from './SnackbarHost';
import { guardTap } from './TapGuard';

export interface SheetProps {
  readonly open: boolean;
  readonly title: string;
  /**
   * Called for a tap beside the sheet, the close button, the system's back button and Escape. The sheet does not close
   * itself.
   */
  readonly onClose: () => void;
  readonly children?: ReactNode;
  /**
   * Stays visible above the scrolling body, e.g. a search box. The sheet then keeps its full height, so that the box
   * does not move while the number of results changes.
   */
  readonly top?: ReactNode;
  /** Stays visible below the scrolling body. */
  readonly footer?: ReactNode;
  /** Shows snackbar messages over this sheet. Messages of the screen below would be covered by the sheet. */
  readonly snackbar?: boolean;
  /**
   * Draws snackbar messages over this sheet, for a screen that has its own snackbar. `bottom` is their distance from
   * the sheet's lower edge.
   */
  readonly messages?: (bottom: number) => ReactNode;
  /** True while a save runs: the body then takes no input. */
  readonly busy?: boolean;
  /** Number of refused saves. Each time it rises, the sheet scrolls to the first error. */
  readonly refusals?: number;
}

/** Height at which a message clears the footer, so that it does not cover the "Save" button. */
const ABOVE_FOOTER = 80;

const sheetStyles = themed(({ borderWidth, colors, radius, space, target }) => ({
  column: { flex: 1, backgroundColor: colors.overlay },
  backdrop: { flex: 1 },
  panel: {
    width: '100%',
    maxWidth: 640,
    maxHeight: '85%',
    alignSelf: 'center',
    backgroundColor: colors.surface,
    borderTopLeftRadius: radius.xl,
    borderTopRightRadius: radius.xl,
  },
  ruled: { borderTopWidth: borderWidth, borderTopColor: colors.border },
  tall: { height: '85%' },
  top: { gap: space[2], paddingHorizontal: space[4], paddingBottom: space[2] },
  handle: {
    alignSelf: 'center',
    width: 40,
    height: 4,
    marginTop: space[2],
    borderRadius: radius.full,
    backgroundColor: colors.borderStrong,
  },
  header: { flexDirection: 'row', alignItems: 'center', paddingLeft: space[4], paddingRight: space[1] },
  title: { flex: 1 },
  close: { width: target.min, height: target.min, alignItems: 'center', justifyContent: 'center' },
  scroll: { flexGrow: 0, flexShrink: 1 },
  body: { gap: space[4], paddingHorizontal: space[4], paddingTop: space[2], paddingBottom: space[4] },
  footer: { flexDirection: 'row', gap: space[3], paddingHorizontal: space[4], paddingVertical: space[3] },
}));

function OpenSheet(props: Omit<SheetProps, 'open'>) {
  const { title, onClose, children, top, footer, snackbar = false, messages, busy = false, refusals = 0 } = props;
  const { marks, scroll } = useErrorReveal(refusals);
  const searching = Boolean(top);
  const styles = useStyles(sheetStyles);
  const insets = useSafeAreaInsets();
  useEffect(() => guardTap, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a list that turns into a form moves its controls as well
  useEffect(guardTap, [searching]);
  return (
    <Dialog title={title} onClose={onClose}>
      <KeyboardAvoidingView behavior="padding" style={styles.column}>
        <Touchable
          accessibilityRole="button"
          accessibilityLabel={title}
          focusable={false}
          onPress={onClose}
          style={styles.backdrop}
        />
        <SlideIn style={[styles.panel, searching && styles.tall, { paddingBottom: insets.bottom }]}>
          <View style={styles.handle} />
          <View style={styles.header}>
            <Text variant="heading" accessibilityRole="header" aria-level={2} style={styles.title}>
              {title}
            </Text>
            <Touchable
              accessibilityRole="button"
              accessibilityLabel={title}
              hitSlop={12}
              onPress={onClose}
              style={styles.close}
            >
              <Icon name="x" />
            </Touchable>
          </View>
          {searching && <View style={styles.top}>{top}</View>}
          {/* The key differs, so that the form starts at its top when the sheet switches from its list to a form. */}
          <ScrollView
            key={searching ? 'list' : 'form'}
            ref={scroll}
            keyboardShouldPersistTaps="handled"
            style={!searching && styles.scroll}
          >
            <ErrorMarksContext value={marks}>
              <Frozen frozen={busy} style={styles.body}>
                {children}
              </Frozen>
            </ErrorMarksContext>
          </ScrollView>
          {footer && <Footer style={[styles.footer, searching && styles.ruled]}>{footer}</Footer>}
        </SlideIn>
        {snackbar && <SnackbarHost bottom={insets.bottom + ABOVE_FOOTER} />}
        {messages?.(insets.bottom + ABOVE_FOOTER)}
      </KeyboardAvoidingView>
    </Dialog>
  );
}

/** The bottom sheet that almost every dialog of the app uses. */
export function Sheet({ open, ...sheet }: SheetProps) {
  // Unmounted while closed, so that a sheet opened later always lies on top of the others.
  if (!open) return null;
  return (
    // Text typed into the sheet, e.g. a search, does not count as a change of the form below.
    <TypedContext value={null}>
      <OpenSheet {...sheet} />
    </TypedContext>
  );
}
