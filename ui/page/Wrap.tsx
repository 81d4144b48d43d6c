import type { ReactNode } from 'react';
import { View } from 'react-native';
import { themed, useStyles } from '../theme/useStyles';

interface WrapProps {
  /** Names the group to a screen reader. */
  readonly label?: string;
  readonly children?: ReactNode;
}

const wrapStyles = themed(({ space }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space[2] },
}));

/** Chips, badges or buttons on one line, for as long as they fit. */
export function Wrap({ label, children }: WrapProps) {
  return (
    <View role={label === undefined ? undefined : 'group'} aria-label={label} style={useStyles(wrapStyles).row}>
      {children}
    </View>
  );
}
