import type { StyleProp, TextStyle } from 'react-native';
import { formatIndian } from '@/domain/money/indianFormat';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { FitText } from './FitText';
import { Text } from './Text';

export type AmountTone = 'plain' | 'receivable' | 'payable' | 'muted' | 'signed';

export interface AmountTextProps {
  /** A decimal number as text, e.g. "1234.5". */
  readonly value: string | null;
  readonly tone?: AmountTone;
  readonly size?: 'sm' | 'md' | 'lg' | 'xl' | 'display';
  readonly symbol?: boolean;
  readonly fractionDigits?: number;
  readonly style?: StyleProp<TextStyle>;
}

const roles = { plain: 'text', receivable: 'receivable', payable: 'payable', muted: 'textMuted' } as const;

const roleOf = (tone: AmountTone, value: string | null) =>
  tone === 'signed' ? (value?.trim().startsWith('-') ? 'payable' : 'receivable') : roles[tone];

const amountStyles = themed(({ fontSize, fontWeight }) => ({
  // Tabular digits all have the same width, so that amounts align in a column.
  digits: { fontVariant: ['tabular-nums'], flexShrink: 0 },
  sm: { fontSize: fontSize.sm, fontWeight: fontWeight.regular },
  md: { fontSize: fontSize.body, fontWeight: fontWeight.regular },
  lg: { fontSize: fontSize.xl, fontWeight: fontWeight.semibold },
  xl: { fontSize: fontSize['3xl'], fontWeight: fontWeight.semibold, letterSpacing: -0.4 },
  display: { fontSize: fontSize.display, fontWeight: fontWeight.semibold, letterSpacing: -0.5 },
}));

export function AmountText({
  value,
  tone = 'plain',
  size = 'md',
  symbol = true,
  fractionDigits = 2,
  style,
}: AmountTextProps) {
  const styles = useStyles(amountStyles);
  const color = useTheme().colors[roleOf(tone, value)];
  // A small amount stands in a row, where the text beside it is shortened instead. A large amount stands alone, so it
  // shrinks to fit.
  const Line = size === 'sm' || size === 'md' ? Text : FitText;
  return (
    <Line style={[styles.digits, styles[size], { color }, style]}>
      {value ? formatIndian(value, { symbol, fractionDigits }) : '—'}
    </Line>
  );
}
