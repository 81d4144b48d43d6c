import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { useRowEdge } from '@/ui/lists/useRowEdge';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface RowFrameProps {
  readonly first: boolean;
  readonly last: boolean;
  /** Read out by screen readers in place of the row's content. */
  readonly label?: string;
  /** Absent if a tap on the row does nothing. */
  readonly onPress?: () => void;
  readonly onLongPress?: () => void;
  readonly faded?: boolean;
  readonly children?: ReactNode;
  /**
   * Shown at the end of the row. Outside the part that can be pressed, since the keyboard can't reach a button inside
   * another.
   */
  readonly buttons?: ReactNode;
}

const frameStyles = themed(({ colors, space }) => ({
  frame: { flexDirection: 'row', alignItems: 'center', backgroundColor: colors.surface },
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    minHeight: 72,
    paddingHorizontal: space[4],
    paddingVertical: space[2],
  },
  beforeButtons: { paddingRight: space[1] },
  faded: { opacity: 0.6 },
  pressed: { backgroundColor: colors.surfaceMuted },
}));

/** A row of a list, with any content and optional buttons at its end. */
export function RowFrame({ first, last, label, onPress, onLongPress, faded, children, buttons }: RowFrameProps) {
  const styles = useStyles(frameStyles);
  const row = [styles.row, Boolean(buttons) && styles.beforeButtons, faded && styles.faded];
  return (
    <View style={[useRowEdge(first, last), styles.frame]}>
      {onPress || onLongPress ? (
        <Touchable
          framed
          accessibilityRole="button"
          accessibilityLabel={label}
          onPress={onPress}
          onLongPress={onLongPress}
          style={({ pressed }) => [row, pressed && styles.pressed]}
        >
          {children}
        </Touchable>
      ) : (
        <View style={row}>{children}</View>
      )}
      {buttons}
    </View>
  );
}
