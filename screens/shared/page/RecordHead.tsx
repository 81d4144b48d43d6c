import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { AmountView } from '@/features/shared/values/amounts';
import { Card } from '@/ui/page/Card';
import { AmountText, type AmountTone } from '@/ui/text/AmountText';
import { figureRoom } from '@/ui/text/figureRoom';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

const headStyles = themed(({ space }) => ({
  head: { gap: space[2] },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: space[2] },
  card: { flexGrow: 1, flexBasis: 140, padding: space[3] },
  // With three cards on a narrow phone, the first one gets a line of its own.
  leading: { flexBasis: 200 },
}));

interface RecordTitleProps {
  /**
   * Type of the record, shown above the title. A number without a prefix, e.g. "2", does not say what the record is.
   */
  readonly kind?: string;
  readonly title: string;
  readonly subtitle?: string;
  /** Badges, shown below the title. */
  readonly children?: ReactNode;
}

/** The heading of a record's page. */
export function RecordTitle({ kind, title, subtitle, children }: RecordTitleProps) {
  return (
    <View style={useStyles(headStyles).head}>
      <View>
        {kind && <Text variant="caption">{kind}</Text>}
        <Text variant="title" selectable accessibilityRole="header" aria-level={2}>
          {title}
        </Text>
        {subtitle && <Text variant="muted">{subtitle}</Text>}
      </View>
      {children}
    </View>
  );
}

export interface RecordFigure {
  readonly label: string;
  readonly amount: AmountView;
  readonly caption: string;
  readonly tone?: AmountTone;
}

/** Cards with the amounts of a record, e.g. its total and balance. */
export function FigureCards({ figures }: { readonly figures: readonly RecordFigure[] }) {
  const styles = useStyles(headStyles);
  const { space } = useTheme();
  return (
    <View style={styles.cards}>
      {figures.map(({ label, amount, caption, tone }, at) => (
        <Card
          key={label}
          style={[
            styles.card,
            at === 0 && figures.length > 2 && styles.leading,
            { minWidth: figureRoom(amount.text, 2 * space[4]) },
          ]}
        >
          <View role="group" aria-label={label}>
            <Text variant="label">{label}</Text>
            <AmountText value={amount.value} tone={tone} size="lg" />
            <Text variant="caption">{caption}</Text>
          </View>
        </Card>
      ))}
    </View>
  );
}
