import type { ReactNode, Ref, WheelEvent } from 'react';
import { Platform, ScrollView, type ScrollViewInstance, useWindowDimensions } from 'react-native';
import { breakpoints } from '@/core/theme/tokens';
import { Wrap } from '../page/Wrap';
import { themed, useStyles } from '../theme/useStyles';
import { CHIP_SLOP } from './Chip';

interface ChipRowProps {
  readonly ref?: Ref<ScrollViewInstance>;
  /** Names the row to a screen reader. */
  readonly label?: string;
  readonly children?: ReactNode;
}

const rowStyles = themed(({ space }) => ({
  // Reaches to both edges of the screen, and leaves the chips room for their touch margins.
  row: { flexGrow: 0, flexShrink: 0, marginHorizontal: -space[4], marginVertical: -CHIP_SLOP },
  chips: { alignItems: 'center', gap: space[2], paddingHorizontal: space[4], paddingVertical: CHIP_SLOP },
}));

// A mouse cannot swipe.
const wheel: object | false = Platform.OS === 'web' && {
  onWheel: ({ currentTarget, deltaY }: WheelEvent<HTMLElement>) => currentTarget.scrollBy({ left: deltaY }),
};

/** Filters or tabs: one line that scrolls sideways on a phone, as many lines as they need in a wider window. */
export function ChipRow({ ref, label, children }: ChipRowProps) {
  const styles = useStyles(rowStyles);
  if (useWindowDimensions().width >= breakpoints.medium) return <Wrap label={label}>{children}</Wrap>;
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
