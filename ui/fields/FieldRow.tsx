import type { ReactNode } from 'react';
import { View } from 'react-native';
import { themed, useStyles } from '../theme/useStyles';
import { useLargeText } from '../theme/useTextScale';

const rowStyles = themed(({ space }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space[3], rowGap: space[4] },
}));

/** Short fields, each in a `FieldCell`, that share a line for as long as they fit. */
export function FieldRow({ children }: { readonly children?: ReactNode }) {
  return <View style={useStyles(rowStyles).row}>{children}</View>;
}

/** What a whole day needs beside its calendar. */
export const DAY_WIDTH = 176;

/** `width` is the least that the field needs; the rest of the line is shared in the same proportion. */
export function FieldCell({ width, children }: { readonly width: number; readonly children?: ReactNode }) {
  const flexBasis = useLargeText() ? '100%' : width;
  return <View style={{ flexGrow: width, flexShrink: 1, flexBasis }}>{children}</View>;
}
