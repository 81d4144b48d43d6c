/*
 * Draws an assistant's answer as a card and offers a labelled group to stack several such cards
 * in. Data flows one way: the caller passes ready-made metrics and callbacks, and nothing here
 * keeps state. The main metric goes to a large figure of its own, the others to a two-column grid
 * of `AnswerFigure`s, and the buttons only call back. While the caller is busy and has no main
 * metric yet, a grey block stands in its place.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { AnswerMetric } from '@/core/assistant/answerViews';
import type { IconName } from '@/core/theme/icons';
import { Button } from '../controls/Button';
import { Card } from '../page/Card';
import { SideBySide } from '../page/SideBySide';
import { Wrap } from '../page/Wrap';
import { AmountText } from '../text/AmountText';
import { figureRoom } from '../text/figureRoom';
import { Text } from '../text/Text';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { AnswerFigure } from './AnswerFigure';

export interface AnswerAction {
  /**
   * Serves as React key and as part of the test id, so it must be unique among the actions of one
   * card. It is taken out before the other fields are spread onto the button.
   */
  readonly id: string;
  readonly label: string;
  readonly icon: IconName;
  readonly onPress: () => void;
}

interface AssistantAnswerCardProps {
  readonly title: string;
  readonly period: string;
  /**
   * With null, the card shows the placeholder if busy, and no figure at all if not.
   */
  readonly main: AnswerMetric | null;
  readonly others: readonly AnswerMetric[];
  /** Shown above the main figure instead of its label. */
  readonly note?: string | null;
  readonly chips?: ReactNode;
  /**
   * The chart icon is used when none is given.
   */
  readonly primary: { readonly label: string; readonly icon?: IconName; readonly onPress: () => void };
  readonly actions: readonly AnswerAction[];
  /**
   * Announced through `aria-busy`, and decides about the placeholder. It does not disable the
   * buttons.
   */
  readonly busy?: boolean;
}

/**
 * A main figure whose text has more letters than this is shown in a smaller size. Otherwise it would take too much room
 * on a phone.
 */
const DISPLAY_LETTERS = 24;

/**
 * In the grid, each cell keeps its gap to the next one as right padding, and the grid's negative
 * right margin of the same size lets the last column's padding hang over the edge. Both must
 * change together, or the columns no longer line up with the rest of the card.
 */
const answerStyles = themed(({ colors, fontSize, fontWeight, radius, space }) => ({
  list: { gap: space[6] },
  card: { gap: space[4] },
  main: { fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
  long: { fontSize: fontSize['2xl'] },
  placeholder: { height: 56, width: 192, borderRadius: radius.md, backgroundColor: colors.surfaceMuted },
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: space[3], marginRight: -space[3] },
  cell: { width: '50%', paddingRight: space[3] },
  buttons: { gap: space[3] },
  // Less padding than usual, so that two buttons with icons fit side by side on a narrow phone.
  action: { paddingHorizontal: space[2] },
}));

export function AssistantAnswerList({ label, children }: { readonly label: string; readonly children?: ReactNode }) {
  return (
    <View role="group" aria-label={label} style={useStyles(answerStyles).list}>
      {children}
    </View>
  );
}

/**
 * An empty note counts as none, so the label comes back. Only plain text is measured against
 * `DISPLAY_LETTERS`: 24 letters still get the full size, 25 the smaller one. An amount goes to
 * `AmountText` with its size left to that component.
 */
function MainFigure({ metric, note }: { readonly metric: AnswerMetric; readonly note?: string | null }) {
  const styles = useStyles(answerStyles);
  return (
    <View testID={`assistant-main-${metric.id}`}>
      <Text variant="caption">{note || metric.label}</Text>
      {metric.amount ? (
        <AmountText value={metric.amount} size="display" />
      ) : (
        <Text variant="display" style={[styles.main, metric.text.length > DISPLAY_LETTERS && styles.long]}>
          {metric.text}
        </Text>
      )}
    </View>
  );
}

/** The card that shows an answer: one large figure, smaller ones below, and buttons for the next step. */
export function AssistantAnswer(props: AssistantAnswerCardProps) {
  const { title, period, main, others, note, chips, primary, actions, busy = false } = props;
  const styles = useStyles(answerStyles);
  // Needed for the minimum width of the grid cells. A cell takes half the row, but a long figure
  // can ask for more through `figureRoom`, and the cells that then no longer fit side by side wrap
  // onto separate rows.
  const theme = useTheme();
  return (
    <View role="group" aria-label={title} aria-busy={busy} testID="assistant-answer">
      <Card style={styles.card}>
        <View>
          <Text variant="heading" accessibilityRole="header" aria-level={3}>
            {title}
          </Text>
          {period !== '' && <Text variant="muted">{period}</Text>}
        </View>
        {main ? <MainFigure metric={main} note={note} /> : busy && <View style={styles.placeholder} />}
        {others.length > 0 && (
          <View style={styles.grid}>
            {others.map((metric) => (
              <View
                key={metric.id}
                style={[styles.cell, { minWidth: figureRoom(metric.text, theme.space[3], theme.fontSize.body) }]}
              >
                <Text variant="caption">{metric.label}</Text>
                <AnswerFigure value={metric} />
              </View>
            ))}
          </View>
        )}
        {chips ? <Wrap>{chips}</Wrap> : null}
        <View style={styles.buttons}>
          <Button
            icon={primary.icon ?? 'chart'}
            label={primary.label}
            testID="assistant-view"
            onPress={primary.onPress}
          />
          {actions.length > 0 && (
            <SideBySide>
              {actions.map(({ id, ...action }) => (
                <Button
                  key={id}
                  variant="secondary"
                  style={styles.action}
                  testID={`assistant-action-${id}`}
                  {...action}
                />
              ))}
            </SideBySide>
          )}
        </View>
      </Card>
    </View>
  );
}
