/*
 * Lays out a page as one centred column in a scroll view, which itself sits in a view that pads
 * its bottom to avoid the keyboard. Theme spacing and the safe-area insets are read on render and
 * added up to the column's top and bottom padding. The order down the page is fixed, and each part
 * is optional.
 */
import type { ReactNode } from 'react';
import { KeyboardAvoidingView, ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PAGE_WIDTH } from './pageWidth';
import { Text } from './Text';
import { useTheme } from './ThemeProvider';
import { themed, useStyles } from './useStyles';

export interface ScreenProps {
  readonly title?: string;
  /**
   * Drawn inside the title block, so a subtitle without a title shows nothing.
   */
  readonly subtitle?: string;
  /** Stands above the title. */
  readonly top?: ReactNode;
  readonly children?: ReactNode;
  /**
   * Comes after the children in the same scrolling column, so it moves with them and is not pinned
   * to the bottom edge.
   */
  readonly footer?: ReactNode;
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
  head: { gap: space[1] },
}));

/** The frame of most pages: everything in it scrolls together and keeps clear of the keyboard. */
export function Screen({ title, subtitle, top, children, footer }: ScreenProps) {
  const styles = useStyles(screenStyles);
  const { space } = useTheme();
  const insets = useSafeAreaInsets();
  return (
    <KeyboardAvoidingView role="main" behavior="padding" style={styles.page}>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[
          styles.content,
          { paddingTop: insets.top + space[4], paddingBottom: insets.bottom + space[8] },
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
        {children}
        {footer}
      </ScrollView>
    </KeyboardAvoidingView>
  );
}
