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
  /** The page that "Open" leads to. */
  readonly link: string;
}

export interface RecordLoadContext {
  /** Must throw if the query fails. An empty result would look like a deleted record or a balance of zero. */
  readonly get: (query: SqlQuery) => Promise<Row[]>;
  readonly companyId: string;
  /** Today's date on the device. */
  readonly today: string;
  readonly costView: boolean;
  /** Whether the company maintains stock. */
  readonly stock: boolean;
  readonly godowns: boolean;
  readonly t: T;
}

export type RecordLoadResult =
  | { readonly status: 'card'; readonly card: RecordCard }
  | { readonly status: 'choose'; readonly options: readonly AnswerOption[] }
  | { readonly status: 'none'; readonly message: string };

/** A figure that is left out if it is false or null. */
export type MaybeMetric = AnswerMetric | false | null;

export const foundCard = (card: Omit<RecordCard, 'others'>, others: readonly MaybeMetric[] = []): RecordLoadResult => ({
  status: 'card',
  card: { ...card, others: others.flatMap((figure) => figure || []) },
});

export const recordGone = (t: T): RecordLoadResult => ({ status: 'none', message: t('record_gone') });
