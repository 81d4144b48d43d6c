/*
 * Shows a label with its periods and values in one wrapping row, and below it how the figure
 * changed. All wording, including the sentence for screen readers, arrives ready-made in the
 * `ComparisonView`; this code only picks icon, colour and layout. The outer view is one accessible
 * element, so its `aria-label` is read in place of the separate texts.
 */
import { View } from 'react-native';
import type { ComparisonView } from '@/core/assistant/answerViews';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { toneColors } from '../theme/tones';
import { themed, useStyles } from '../theme/useStyles';
import { AnswerFigure } from './AnswerFigure';

/**
 * Needs an entry for each direction a change can have, because the icon is looked up by it.
 */
const trendIcons = { up: 'trending-up', down: 'trending-down', same: 'minus' } as const;

/**
 * `row` is used for the whole line and again for each entry in it. An entry therefore moves to the
 * next line as a unit first, and breaks inside only if it is wider than the block.
 */
const compareStyles = themed(({ colors, fontWeight, radius, space }) => ({
  block: { gap: space[2], padding: space[3], borderRadius: radius.md, backgroundColor: colors.surfaceMuted },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space[2], maxWidth: '100%' },
  bold: { fontWeight: fontWeight.semibold },
}));

/** Compares one figure over several periods. A screen reader reads it as one sentence. */
export function AssistantCompare({ label, title, entries, separator, change, sentence }: ComparisonView) {
  const styles = useStyles(compareStyles);
  // The colour follows the tone and the icon follows the direction, so the two are independent.
  // When the direction is `same`, the value of the change is left out and the word stands alone.
  const color = toneColors(useTheme(), change.tone).fg;
  return (
    <View
      accessible
      role="group"
      aria-label={`${title}: ${sentence}`}
      testID={`assistant-compare-${change.direction}`}
      style={styles.block}
    >
      <View style={styles.row}>
        <Text style={styles.bold}>{`${label}:`}</Text>
        {entries.map(({ period, value }, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two periods may read the same, and they never move
          <View key={place} style={styles.row}>
            {place > 0 && <Text variant="muted">{separator}</Text>}
            <Text variant="muted">{period}</Text>
            <AnswerFigure value={value} />
          </View>
        ))}
      </View>
      <View style={styles.row}>
        <Icon name={trendIcons[change.direction]} size={20} color={color} />
        {change.direction !== 'same' && <AnswerFigure value={change.value} color={color} />}
        <Text style={[styles.bold, { color }]}>{change.word}</Text>
        {change.pct && <Text style={{ color }}>{`(${change.pct})`}</Text>}
        {change.span && <Text variant="muted">{change.span}</Text>}
      </View>
    </View>
  );
}
