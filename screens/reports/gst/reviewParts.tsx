/*
 * Holds what the tabs of the GST error review have in common: their styles, the lines that explain
 * a field's errors, a check box row, and a list that grows in steps. The parts know nothing of
 * firms, items or invoices; each tab passes in its own rows, codes and callbacks. Only the list
 * keeps state, namely how many rows it shows.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { gstErrorText } from '@/features/reports/gst/gstErrors';
import type { GstErrorReviewModel } from '@/features/reports/gst/useGstErrorReview';
import { Touchable } from '@/ui/controls/Touchable';
import { EmptyState } from '@/ui/lists/EmptyState';
import { TickBox } from '@/ui/sheets/MultiOptionSheet';
import { Text } from '@/ui/text/Text';
import { LineIcon } from '@/ui/theme/LineIcon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RowsShown } from '../content/RowsShown';

export interface WithReview {
  readonly review: GstErrorReviewModel;
}

export const reviewStyles = themed(({ space, target }) => ({
  card: { gap: space[3] },
  lines: { gap: space[1] },
  line: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  problem: { flexDirection: 'row', gap: space[1] + 2 },
  check: { minHeight: target.min, gap: space[3] },
  rest: { flex: 1 },
  pressed: { opacity: 0.7 },
}));

interface ProblemLinesProps {
  readonly codes: readonly string[];
  /** The error in the text that the user has just typed. Shown instead of `codes`. */
  readonly problem?: PlainMessageId | null;
  /**
   * Changes only the color of the icon and the text, not which messages are shown.
   */
  readonly warning?: boolean;
}

export function ProblemLines({ codes, problem, warning = false }: ProblemLinesProps) {
  const styles = useStyles(reviewStyles);
  const { colors, fontSize } = useTheme();
  const t = useT();
  const color = warning ? colors.warning : colors.danger;
  // The set works on the translated texts and not on the codes, because two codes can lead to the
  // same sentence. Texts A, B and A give two lines, A and B. This also keeps the React keys
  // unique, since the message is the key. Without a problem or codes the result is an empty array,
  // which draws nothing.
  return [...new Set(problem ? [t(problem)] : codes.map((code) => gstErrorText(code, t)))].map((message) => (
    <View key={message} style={styles.problem}>
      <LineIcon beside={fontSize.caption} name="alert" size={14} color={color} />
      <Text variant="caption" style={[styles.rest, { color }]}>
        {message}
      </Text>
    </View>
  ));
}

interface CheckRowProps {
  readonly label: string;
  readonly checked: boolean;
  readonly onChange: (checked: boolean) => void;
}

/**
 * The row keeps no state of its own: a press reports the opposite of `checked`, and the tick
 * changes only when the caller passes the new value back.
 */
export function CheckRow({ label, checked, onChange }: CheckRowProps) {
  const styles = useStyles(reviewStyles);
  return (
    <Touchable
      accessibilityRole="checkbox"
      accessibilityState={{ checked }}
      onPress={() => onChange(!checked)}
      style={[styles.line, styles.check]}
    >
      <TickBox ticked={checked} />
      <Text style={styles.rest}>{label}</Text>
    </Touchable>
  );
}

/**
 * The number of errors shown at first, and added by each tap on "more". A shop may have thousands of items without an
 * HSN code, and each of these errors is drawn as a form.
 */
const AT_A_TIME = 50;

export function Findings<Row>({
  rows,
  card,
}: {
  readonly rows: readonly Row[];
  /**
   * Must put a `key` on the element it returns, because the results go into the list as they are.
   */
  readonly card: (row: Row) => ReactNode;
}) {
  const t = useT();
  // With 120 rows the list shows 50, then 100, then all 120, and the "more" row disappears because
  // 120 is not above 150. The number stays as it is when rows are corrected and drop out.
  const [shown, setShown] = useState(AT_A_TIME);
  // This return has to stay below the hooks. React needs the same hooks on each render, and the
  // list can become empty while it is on screen.
  if (rows.length === 0) return <EmptyState icon="check" title={t('gstErr_none')} body={t('gstErr_noneBody')} />;
  return (
    <>
      {rows.slice(0, shown).map(card)}
      {rows.length > shown && (
        <RowsShown shown={shown} total={rows.length} onMore={() => setShown(shown + AT_A_TIME)} />
      )}
    </>
  );
}
