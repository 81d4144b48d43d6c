import type { Store } from '../store/store';
import { gatewayProblem } from './aiSessions';

const CREDITS_A_MONTH = 1000;
const UNITS_A_CREDIT = 100_000;
/** Months begin at midnight in India, wherever the service runs. */
const INDIA_OFFSET_MS = 330 * 60_000;

/**
 * One row for each question that was charged, even if the assistant only asked back. The rows are counted as used
 * credits. The text of the question is not stored.
 */
export const creditTables = [
  `CREATE TABLE ai_turns (
    company_id TEXT NOT NULL,
    month TEXT NOT NULL,
    turn_id TEXT NOT NULL,
    PRIMARY KEY (company_id, turn_id)
  ) STRICT, WITHOUT ROWID;
  CREATE INDEX ai_turns_month ON ai_turns (company_id, month);`,
];

const thisMonth = () => new Date(Date.now() + INDIA_OFFSET_MS).toISOString().slice(0, 'YYYY-MM'.length);

export function creditUsage(store: Store, companyId: string) {
  const sql = 'SELECT COUNT(*) AS used FROM ai_turns WHERE company_id = ? AND month = ?';
  const used = store.get<{ used: number }>(sql, companyId, thisMonth())?.used ?? 0;
  const remaining = Math.max(0, CREDITS_A_MONTH - used);
  return {
    credits_left: String(remaining),
    credits_left_units: remaining * UNITS_A_CREDIT,
    month_used: String(used),
    month_used_units: used * UNITS_A_CREDIT,
  };
}

/** Throws if this month's credits are used up. A turn that was already paid for passes, in case it is sent again. */
export function assertCredit(store: Store, companyId: string, turnId: string): void {
  if (creditUsage(store, companyId).credits_left_units > 0) return;
  if (store.get('SELECT 1 FROM ai_turns WHERE company_id = ? AND turn_id = ?', companyId, turnId)) return;
  throw gatewayProblem(402, 'ai.quota', 'The credits of this month are used up.');
}

export function chargeTurn(store: Store, companyId: string, turnId: string): void {
  assertCredit(store, companyId, turnId);
  store.run('INSERT OR IGNORE INTO ai_turns VALUES (?, ?, ?)', companyId, thisMonth(), turnId);
}
