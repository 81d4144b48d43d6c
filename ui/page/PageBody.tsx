/*
 * Scrolls a page's cards in one centred column, no wider than `PAGE_WIDTH`, and keeps the last
 * card clear of whatever covers the page's lower end.
 */
import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { PAGE_WIDTH } from '../theme/pageWidth';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { useBottomRoom } from './bottomRoom';

interface PageBodyProps {
  readonly children?: ReactNode;
}

const bodyStyles = themed(({ space }) => ({
  content: { gap: space[4], width: '100%', maxWidth: PAGE_WIDTH, alignSelf: 'center', paddingHorizontal: space[4] },
}));

/** The scrolling content of a `Page` that shows cards instead of a `List`. */
export function PageBody({ children }: PageBodyProps) {
  // The covered height alone would let the last card touch the bar, so a spacing step is added to
  // it.
  const paddingBottom = useBottomRoom() + useTheme().space[8];
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[useStyles(bodyStyles).content, { paddingBottom }]}
    >
      {children}
    </ScrollView>
  );
}
