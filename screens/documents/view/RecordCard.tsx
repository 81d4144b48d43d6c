import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Card } from '@/ui/page/Card';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

export const recordStyles = themed(({ borderWidth, colors, fontWeight, space, target }) => ({
  card: { gap: space[3] },
  line: { flexDirection: 'row', alignItems: 'center', gap: space[3] },
  touch: { minHeight: target.min },
  pressed: { opacity: 0.7 },
  texts: { flex: 1 },
  titled: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  shrinking: { flexShrink: 1 },
  strong: { fontWeight: fontWeight.medium },
  rule: { height: borderWidth, backgroundColor: colors.border },
}));

/** A section of a record's page, with its heading. */
export function RecordCard({ title, children }: { readonly title: string; readonly children?: ReactNode }) {
  return (
    <Card style={useStyles(recordStyles).card}>
      <Text variant="heading" accessibilityRole="header" aria-level={2}>
        {title}
      </Text>
      {children}
    </Card>
  );
}

export const CardRule = () => <View style={useStyles(recordStyles).rule} />;
