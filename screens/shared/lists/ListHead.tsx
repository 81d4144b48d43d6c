import type { ReactNode } from 'react';
import { View } from 'react-native';
import { themed, useStyles } from '@/ui/theme/useStyles';

const headStyles = themed(({ space }) => ({ head: { gap: space[3], paddingBottom: space[3] } }));

/** What stands above the rows of a list, and scrolls away with them. */
export function ListHead({ children }: { readonly children?: ReactNode }) {
  return <View style={useStyles(headStyles).head}>{children}</View>;
}
