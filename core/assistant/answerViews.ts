/** A value as it is shown. With an amount, which is decimal text, it is drawn as rupees. */
export interface AnswerValue {
  readonly text: string;
  readonly amount?: string;
}

/** One figure or fact on an answer card. */
export interface AnswerMetric extends AnswerValue {
  readonly id: string;
  readonly label: string;
}

export type CompareDirection = 'up' | 'down' | 'same';

/** One figure over several periods, in finished texts. */
export interface ComparisonView {
  readonly label: string;
  readonly title: string;
  readonly entries: readonly { readonly period: string; readonly value: AnswerValue }[];
  readonly separator: string;
  readonly change: {
    readonly direction: CompareDirection;
    readonly tone: 'success' | 'danger' | 'neutral';
    /** Without its sign, which the direction carries. */
    readonly value: AnswerValue;
    readonly word: string;
    readonly pct: string | null;
    readonly span: string | null;
  };
  readonly sentence: string;
}
