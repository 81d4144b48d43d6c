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
  /** Asked for by the backdrop, the close button and the system's back; the sheet never closes itself. */
  readonly onClose: () => void;
  readonly children?: ReactNode;
  /** A search box that stays in view. The sheet then keeps its full height, so that the box stands still while rows come and go. */
  readonly top?: ReactNode;
  /** A row of controls that stays in view while the body scrolls. */
  readonly footer?: ReactNode;
  /** The sheet covers its screen's messages: true shows them over it. */
  readonly snackbar?: boolean;
  /** Draws messages of another kind over the sheet, this far above the lower edge. */
  readonly messages?: (bottom: number) => ReactNode;
  /** While a save runs, the body takes no input. */
  readonly busy?: boolean;
  /** How many saves were refused so far: each one brings the first error into view. */
  readonly refusals?: number;
}

/** A message must not cover the button that tries again. */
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
          {/* A sheet that turns from its list to a form shows that from its beginning. */}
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

/** The bottom sheet in which almost every dialog of the app stands. */
export function Sheet({ open, ...sheet }: SheetProps) {
  // Made afresh for each opening: a sheet opened over others has to lie on top, whichever of them was drawn first.
  if (!open) return null;
  return (
    // What is searched in a list that lies over a form is no part of the form.
    <TypedContext value={null}>
      <OpenSheet {...sheet} />
    </TypedContext>
  );
}
