import type { ReactNode } from 'react';
import { View } from 'react-native';
import { themed, useStyles } from '@/ui/theme/useStyles';

const cardStyles = themed(({ borderWidth, colors, radius }) => ({
  card: {
    // The lines between the rows are the card's background, which shows through the gaps.
    gap: borderWidth,
    backgroundColor: colors.border,
    borderColor: colors.border,
    borderRadius: radius.lg,
    borderWidth,
    overflow: 'hidden',
  },
}));

/** A card around a few rows that belong together. */
export function RowCard({ children }: { readonly children?: ReactNode }) {
  return <View style={useStyles(cardStyles).card}>{children}</View>;
}
