/*
 * Draws one answer value in semibold digits of equal width, through `AmountText` if it carries an
 * amount and as its ready-made text otherwise.
 */
import type { AnswerValue } from '@/core/assistant/answerViews';
import { AmountText } from '../text/AmountText';
import { Text } from '../text/Text';
import { themed, useStyles } from '../theme/useStyles';

const figureStyles = themed(({ fontWeight }) => ({
  bold: { fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
}));

/** A value in bold, at the size of the surrounding text. */
export function AnswerFigure({ value, color }: { readonly value: AnswerValue; readonly color?: string }) {
  // Without a colour the second entry is `false`, which React Native skips.
  const style = [useStyles(figureStyles).bold, color !== undefined && { color }];
  return value.amount ? <AmountText value={value.amount} style={style} /> : <Text style={style}>{value.text}</Text>;
}
