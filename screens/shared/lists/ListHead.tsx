import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useLayoutClass } from '@/core/theme/accessors';
import { themed, useStyles } from '@/ui/theme/useStyles';

const headStyles = themed(({ space }) => ({
  head: { gap: space[3], paddingBottom: space[3] },
  // A phone's first screen is to show the rows, not only what stands above them.
  compact: { gap: space[2], paddingBottom: space[2] },
}));

/** What stands above the rows of a list, and scrolls away with them. */
export function ListHead({ children }: { readonly children?: ReactNode }) {
  const styles = useStyles(headStyles);
  return <View style={useLayoutClass() === 'compact' ? styles.compact : styles.head}>{children}</View>;
}
