/** A value for display. `amount` is set if the value is money: decimal text, to be shown in rupees. */
export interface AnswerValue {
  readonly text: string;
  readonly amount?: string;
}

/** A figure or fact on an answer card. */
export interface AnswerMetric extends AnswerValue {
  readonly id: string;
  readonly label: string;
}

export type CompareDirection = 'up' | 'down' | 'same';

/** A figure compared over several periods. All texts are ready for display. */
export interface ComparisonView {
  readonly label: string;
  readonly title: string;
  readonly entries: readonly { readonly period: string; readonly value: AnswerValue }[];
  readonly separator: string;
  readonly change: {
    readonly direction: CompareDirection;
    readonly tone: 'success' | 'danger' | 'neutral';
    /** The difference without its sign. `direction` says whether the value went up or down. */
    readonly value: AnswerValue;
    readonly word: string;
    readonly pct: string | null;
    readonly span: string | null;
  };
  readonly sentence: string;
}
