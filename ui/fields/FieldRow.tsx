import type { ReactNode } from 'react';
import { View } from 'react-native';
import { themed, useStyles } from '../theme/useStyles';
import { useLargeText } from '../theme/useTextScale';

const rowStyles = themed(({ space }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space[3], rowGap: space[4] },
}));

/** Puts short fields, each in a `FieldCell`, on one line as long as they fit. */
export function FieldRow({ children }: { readonly children?: ReactNode }) {
  return <View style={useStyles(rowStyles).row}>{children}</View>;
}

/** Width of a date field with its calendar button. */
export const DAY_WIDTH = 176;

/**
 * The field is at least `width` wide, unless the line is narrower. Free space on the line is shared in proportion to
 * `width`.
 */
export function FieldCell({ width, children }: { readonly width: number; readonly children?: ReactNode }) {
  const flexBasis = useLargeText() ? '100%' : width;
  return <View style={{ flexGrow: width, flexShrink: 1, flexBasis }}>{children}</View>;
}
