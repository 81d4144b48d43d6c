import type { ReactNode } from 'react';
import { View } from 'react-native';
import { themed, useStyles } from '../theme/useStyles';

interface WrapProps {
  /** The group's name for a screen reader. */
  readonly label?: string;
  readonly children?: ReactNode;
}

const wrapStyles = themed(({ space }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space[2] },
}));

/** Puts chips, badges or buttons on one line, and wraps those that do not fit. */
export function Wrap({ label, children }: WrapProps) {
  return (
    <View role={label === undefined ? undefined : 'group'} aria-label={label} style={useStyles(wrapStyles).row}>
      {children}
    </View>
  );
}
