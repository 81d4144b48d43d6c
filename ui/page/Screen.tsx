import { type ReactNode, useEffect, useRef } from 'react';
import { KeyboardAvoidingView, ScrollView, type ScrollViewInstance, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { UserError } from '@/core/api/userError';
import { breakpoints } from '@/core/theme/tokens';
import { Text } from '../text/Text';
import { FORM_WIDTH, PAGE_WIDTH } from '../theme/pageWidth';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { useBottomRoom } from './bottomRoom';
import { ErrorBanner } from './ErrorBanner';

interface ScreenProps {
  readonly title?: string;
  readonly subtitle?: string;
  /** Drawn above the title. */
  readonly top?: ReactNode;
  readonly children?: ReactNode;
  readonly footer?: ReactNode;
  /** Shown above the content; the page scrolls up to it. */
  readonly error?: UserError | null;
  /** Limits the width in a wide window, for a form of a few fields. */
  readonly narrow?: boolean;
}

const screenStyles = themed(({ colors, space }) => ({
  page: { flex: 1, backgroundColor: colors.bg },
  content: {
    flexGrow: 1,
    gap: space[5],
    width: '100%',
    maxWidth: PAGE_WIDTH,
    alignSelf: 'center',
    paddingHorizontal: space[4],
  },
  narrow: { maxWidth: FORM_WIDTH },
  head: { gap: space[1] },
}));

/**
 * The frame of simple pages, such as the sign-in form. Everything in it scrolls together and stays clear of the
 * keyboard.
 */
export function Screen({ title, subtitle, top, children, footer, error, narrow = false }: ScreenProps) {
  const styles = useStyles(screenStyles);
  const { space } = useTheme();
  const { top: inset } = useSafeAreaInsets();
  const room = useBottomRoom();
  // When a field gets the focus, the browser scrolls it into view. Without this padding, the field could stay hidden
  // behind a bar at the lower end of the page.
  const view: object = { scrollPaddingBottom: room };
  // In a large window, a narrow form starts further down.
  const above = useWindowDimensions().width > breakpoints.medium && narrow ? space[16] : space[4];
  const scroll = useRef<ScrollViewInstance>(null);
  useEffect(() => {
    if (error) scroll.current?.scrollTo({ y: 0 });
  }, [error]);
  return (
    <KeyboardAvoidingView role="main" behavior="padding" style={styles.page}>
      <ScrollView
        ref={scroll}
        keyboardShouldPersistTaps="handled"
        style={view}
        contentContainerStyle={[
          styles.content,
          narrow && styles.narrow,
          { paddingTop: inset + above, paddingBottom: room + space[8] },
        ]}
      >
        {top}
        {title !== undefined && (
          <View style={styles.head}>
            <Text variant="title" accessibilityRole="header">
              {title}
            </Text>
            {subtitle !== undefined && <Text variant="muted">{subtitle}</Text>}
          </View>
        )}
        {error && <ErrorBanner error={error} />}
        {children}
        {footer}
      </ScrollView>
    </KeyboardAvoidingView>
  );
}
