/*
 * Lays out a report's key figures as cards in a wrapping grid. Each card asks for enough width to
 * hold its own figure, shows the figure in the color of its tone, and sets a trailing debit or
 * credit word in smaller type. The grid and the cards share one style table, and without figures
 * nothing is drawn.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { SummaryFigure } from '@/features/reports/run/reportContent';
import { Card } from '@/ui/page/Card';
import { FitText } from '@/ui/text/FitText';
import { figureRoom } from '@/ui/text/figureRoom';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { cellColor } from './cellLook';

const summaryStyles = themed(({ colors, fontSize, space }) => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: space[2] },
  place: { flexGrow: 1, flexBasis: 140 },
  card: { flex: 1, justifyContent: 'space-between', gap: space[1], padding: space[3] },
  label: { color: colors.textMuted },
  figure: { fontSize: fontSize.xl, fontVariant: ['tabular-nums'] },
}));

/**
 * The minimum width is worked out for each card from its whole text, so a long figure moves the
 * card to the next row of the grid instead of squeezing it below that width.
 */
function SummaryCard({ metric: { label, view } }: { readonly metric: SummaryFigure }) {
  const styles = useStyles(summaryStyles);
  const theme = useTheme();
  const t = useT();
  // Looks for the translated word after a space at the end of the figure. If the word is "Dr",
  // "1,200.00 Dr" is cut by two characters to "1,200.00 ", which keeps the space before the small
  // "Dr". Without a match the text is shown whole, and an empty text becomes a dash.
  const debitOrCredit = [t('report_dr'), t('report_cr')].find((word) => view.text.endsWith(` ${word}`));
  return (
    <View
      role="group"
      aria-label={t(label)}
      style={[styles.place, { minWidth: figureRoom(view.text, 2 * theme.space[4]) }]}
    >
      <Card style={styles.card}>
        <Text variant="caption" style={styles.label}>
          {t(label)}
        </Text>
        <FitText variant="heading" style={[styles.figure, { color: cellColor(theme, view.tone) }]}>
          {(debitOrCredit ? view.text.slice(0, -debitOrCredit.length) : view.text) || '—'}
          {debitOrCredit && <Text variant="caption">{debitOrCredit}</Text>}
        </FitText>
      </Card>
    </View>
  );
}

export function SummaryCards({ metrics }: { readonly metrics: readonly SummaryFigure[] }) {
  const styles = useStyles(summaryStyles);
  if (metrics.length === 0) return null;
  return (
    <View style={styles.grid}>
      {metrics.map((metric) => (
        <SummaryCard key={metric.id} metric={metric} />
      ))}
    </View>
  );
}
