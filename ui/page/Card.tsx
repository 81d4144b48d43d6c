import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { themed, useStyles } from '../theme/useStyles';

interface CardProps {
  readonly children?: ReactNode;
  readonly style?: StyleProp<ViewStyle>;
}

const cardStyles = themed(({ borderWidth, colors, radius, space }) => ({
  card: {
    padding: space[4],
    backgroundColor: colors.surface,
    borderRadius: radius.lg,
    borderWidth,
    borderColor: colors.border,
  },
}));

export function Card({ children, style }: CardProps) {
  return <View style={[useStyles(cardStyles).card, style]}>{children}</View>;
}
