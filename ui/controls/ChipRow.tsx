import type { ReactNode, Ref, WheelEvent } from 'react';
import { Platform, ScrollView, type ScrollViewInstance, useWindowDimensions } from 'react-native';
import { breakpoints } from '@/core/theme/tokens';
import { Wrap } from '../page/Wrap';
import { useShortWindow } from '../theme/useShortWindow';
import { themed, useStyles } from '../theme/useStyles';
import { CHIP_SLOP } from './Chip';

interface ChipRowProps {
  readonly ref?: Ref<ScrollViewInstance>;
  /** The row's name for a screen reader. */
  readonly label?: string;
  readonly children?: ReactNode;
}

const rowStyles = themed(({ space }) => ({
  // The row reaches both edges of the screen, and leaves room for the touch margins of the chips.
  row: { flexGrow: 0, flexShrink: 0, marginHorizontal: -space[4], marginVertical: -CHIP_SLOP },
  chips: { alignItems: 'center', gap: space[2], paddingHorizontal: space[4], paddingVertical: CHIP_SLOP },
}));

// Scrolls the row sideways with the mouse wheel, since a mouse cannot swipe.
const wheel: object | false = Platform.OS === 'web' && {
  onWheel: ({ currentTarget, deltaY }: WheelEvent<HTMLElement>) => currentTarget.scrollBy({ left: deltaY }),
};

/** A row of filters or tabs. It scrolls sideways on a phone and in a low window, and wraps in others. */
export function ChipRow({ ref, label, children }: ChipRowProps) {
  const styles = useStyles(rowStyles);
  const wraps = useWindowDimensions().width >= breakpoints.medium;
  if (!useShortWindow() && wraps) return <Wrap label={label}>{children}</Wrap>;
  return (
    <ScrollView
      ref={ref}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      accessibilityLabel={label}
      style={styles.row}
      contentContainerStyle={styles.chips}
      {...wheel}
    >
      {children}
    </ScrollView>
  );
}
