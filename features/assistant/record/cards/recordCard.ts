import type { AnswerMetric } from '@/core/assistant/answerViews';
import type { T } from '@/core/messages/useT';
import type { Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import type { AnswerOption } from '../../names/namePrompts';

export interface RecordCard {
  readonly title: string;
  readonly subtitle: string;
  readonly main: AnswerMetric | null;
  readonly others: readonly AnswerMetric[];
  /** Where "Open" leads. */
  readonly link: string;
}

export interface RecordLoadContext {
  /** Fails when the read does: no rows would pass for a record that is gone, or for a balance of nothing. */
  readonly get: (query: SqlQuery) => Promise<Row[]>;
  readonly companyId: string;
  /** The device's day. */
  readonly today: string;
  readonly costView: boolean;
  /** The company keeps stock. */
  readonly stock: boolean;
  readonly godowns: boolean;
  readonly t: T;
}

export type RecordLoadResult =
  | { readonly status: 'card'; readonly card: RecordCard }
  | { readonly status: 'choose'; readonly options: readonly AnswerOption[] }
  | { readonly status: 'none'; readonly message: string };

/** A figure that a card has only in some cases. */
export type MaybeMetric = AnswerMetric | false | null;

export const foundCard = (card: Omit<RecordCard, 'others'>, others: readonly MaybeMetric[] = []): RecordLoadResult => ({
  status: 'card',
  card: { ...card, others: others.flatMap((figure) => figure || []) },
});

export const recordGone = (t: T): RecordLoadResult => ({ status: 'none', message: t('record_gone') });
