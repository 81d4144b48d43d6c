import type { AnswerValue, ComparisonView } from '@/core/assistant/answerViews';
import type { T } from '@/core/messages/useT';
import { type CellContext, cellView } from '../reports/model/cellView';
import type { Comparison } from './reportCompare';

const directions = {
  up: { tone: 'success', word: 'assistant_compareMore' },
  down: { tone: 'danger', word: 'assistant_compareLess' },
  same: { tone: 'neutral', word: 'assistant_compareSame' },
} as const;

/** Formats a report's value for a card. */
export function answerValue(type: string, value: string, context: CellContext): AnswerValue {
  const { amount, text } = cellView(type, value, context);
  return amount === undefined ? { text } : { text, amount };
}

const signedPercent = (pct: string) => `${pct === '0' || pct.startsWith('-') ? '' : '+'}${pct}%`;

/** The texts of a comparison. Two periods are shown with the newer one first, more than two from oldest to newest. */
export function compareView({ label, type, entries: facts, diff, direction, pct }: Comparison, t: T): ComparisonView {
  const entries = facts.map(({ period, value }) => ({ period, value: answerValue(type, value, { t }) }));
  const [older = '', newer = ''] = [entries[0]?.period, entries.at(-1)?.period];
  // The difference between two balances is neither to pay nor to receive, so it is formatted as plain money.
  const value = answerValue(type === 'balance' ? 'money' : type, diff.replace(/^-/, ''), { t });
  const { tone, word } = directions[direction];
  const change = { direction, tone, value, word: t(word), pct: pct === null ? null : signedPercent(pct), span: null };
  const sharedTexts = { label, older, newer, dir: direction, amount: value.text };
  const title = t('assistant_compare');

  if (entries.length > 2) {
    const values = entries.map((each) => t('assistant_compareValue', { period: each.period, value: each.value.text }));
    return {
      label,
      title,
      entries,
      separator: '·',
      change: { ...change, span: t('assistant_compareSpan', { older, newer }) },
      sentence: t('assistant_compareMany', { ...sharedTexts, values: values.join(', ') }),
    };
  }
  const [olderValue = '', newerValue = ''] = entries.map((each) => each.value.text);
  const percent = { pct: change.pct ?? '', hasPct: change.pct ? 'yes' : 'no' };
  const sentence = t('assistant_compareTwo', { ...sharedTexts, olderValue, newerValue, ...percent });
  return { label, title, entries: entries.reverse(), separator: t('assistant_compareVs'), change, sentence };
}
