import type { ReactNode } from 'react';
import { Card } from '@/ui/page/Card';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

const cardStyles = themed(({ space }) => ({ card: { gap: space[4] } }));

/** A card with related fields. It needs no title if its first field makes clear what the others are. */
export function FormCard({ title, children }: { readonly title?: string; readonly children?: ReactNode }) {
  return (
    <Card style={useStyles(cardStyles).card}>
      {title && (
        <Text variant="heading" accessibilityRole="header" aria-level={2}>
          {title}
        </Text>
      )}
      {children}
    </Card>
  );
}
