import type { ReactNode } from 'react';
import { View } from 'react-native';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { useTightWindow } from '@/ui/theme/useTightWindow';

const headStyles = themed(({ space }) => ({
  head: { gap: space[3], paddingBottom: space[3] },
  // Less space on a phone and in a low window, so that the first screen also shows rows.
  compact: { gap: space[2], paddingBottom: space[2] },
}));

/** The content above the rows of a list. It scrolls away with them. */
export function ListHead({ children }: { readonly children?: ReactNode }) {
  const styles = useStyles(headStyles);
  return <View style={useTightWindow() ? styles.compact : styles.head}>{children}</View>;
}
