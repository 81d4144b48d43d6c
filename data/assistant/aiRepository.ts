/*
 * Keeps aliases, preferences and habits in three tables, and limits its reads to the company, or
 * to one user in it, that the scope names. Static methods build the queries and map the rows, so
 * that single reads, watchers and outside callers can share them. Writes that depend on a stored
 * row look it up and change it in one write transaction. Deleting only sets `deleted_at`, and each
 * kind of data treats such rows differently: a deleted alias is left alone, while a cleared habit
 * is used again.
 */
import { type Hlc, mapMeta, type RowMeta } from '../store/clock';
import type { CompanyDatabase, Row } from '../store/database';
import { Repository } from '../store/repository';
import { int, str, text } from '../store/rowReaders';
import { followRows, insertStamp, updateRow, updateRows, updateStamp } from '../store/rowStamp';
import { insertRows, raw, type SqlQuery, sql } from '../store/sql';
import { watchQuery } from '../store/watchQuery';
import { type AiPreferences, aiPreferenceColumns, DEFAULT_AI_PREFERENCES, mapAiPreferences } from './aiPreferences';
import { compareHabits, decayedWeight, type HabitRank } from './habits';
import { mapRecordNames, recordNamesQuery } from './recordNames';

/** Words that the company's users say or type for a record, e.g. "the Lucknow shop" for a firm. */
export interface AiAlias extends RowMeta {
  /** The kind of record, e.g. "party" or "item". */
  readonly kind: string;
  readonly phrase: string;
  /**
   * The form of the phrase that `recordPick` looks up to find an existing alias.
   */
  readonly phraseFolded: string;
  readonly lang: string | null;
  readonly targetId: string;
  /** How often users picked this record for the phrase. */
  readonly hits: number;
  readonly lastUsedAt: string | null;
  readonly createdBy: string | null;
}

/**
 * One choice of a record by a user. `recordPick` trims `phrase` but stores and compares
 * `phraseFolded` as given, so callers must fold phrases the same way each time, or the same words
 * end up in separate aliases.
 */
export interface AliasPick {
  readonly kind: string;
  readonly phrase: string;
  readonly phraseFolded: string;
  readonly lang?: string | null;
  readonly targetId: string;
}

/**
 * Whose data a repository works on. It is fixed when the repository is created, so another company
 * or user needs another instance.
 */
export interface AiScope {
  readonly orgId: string;
  readonly companyId: string;
  readonly userId: string;
}

/** Tables in which `targetNamesQuery` finds the names of the records that aliases stand for, e.g. of firms. */
const namedTables = [
  'items',
  'parties',
  'units',
  'branches',
  'categories',
  'firms',
  'party_groups',
  'bank_accounts',
] as const;

type OnError = (error: unknown) => void;

/**
 * Stores what the assistant has learned, and the users' settings for it. Aliases are shared by the whole company.
 * Preferences and habits belong to one user.
 */
export class AiRepository extends Repository {
  /**
   * The mappers are offered next to the queries, so that a caller can run a query itself and still
   * get typed results.
   */
  static mapPreferences = mapAiPreferences;
  static mapTargetNames = mapRecordNames;

  private readonly scope: AiScope;

  constructor(db: CompanyDatabase, hlc: Hlc, scope: AiScope, uuid?: () => string) {
    super(db, hlc, uuid);
    this.scope = scope;
  }

  static aliasesQuery(companyId: string, kind?: string | null): SqlQuery {
    // The most used alias comes first, then the latest used, then the phrase in order. A null or
    // empty `kind` leaves its condition out and gives the aliases of all kinds.
    return sql`SELECT * FROM ai_aliases WHERE company_id = ${companyId} AND deleted_at IS NULL
      ${kind ? sql`AND kind = ${kind}` : raw('')} ORDER BY hits DESC, last_used_at DESC, phrase`;
  }

  static mapAlias(row: Row): AiAlias {
    return {
      ...mapMeta(row),
      kind: text(row, 'kind'),
      phrase: text(row, 'phrase'),
      phraseFolded: text(row, 'phrase_folded'),
      lang: str(row, 'lang'),
      targetId: text(row, 'target_id'),
      hits: int(row, 'hits') ?? 1,
      lastUsedAt: str(row, 'last_used_at'),
      createdBy: str(row, 'created_by'),
    };
  }

  /**
   * Names the class instead of `this`, because `watchAliases` hands this method over as a bare
   * function.
   */
  static mapAliases(rows: readonly Row[]): AiAlias[] {
    return rows.map(AiRepository.mapAlias);
  }

  static targetNamesQuery(companyId: string): SqlQuery {
    return recordNamesQuery(companyId, namedTables);
  }

  /** Reads the user's preferences. If two offline devices have each added a row, both use the older one. */
  static preferencesQuery(companyId: string, userId: string): SqlQuery {
    return sql`SELECT * FROM ai_preferences WHERE company_id = ${companyId} AND user_id = ${userId}
      ORDER BY created_at, id LIMIT 1`;
  }

  async aliases(kind?: string | null): Promise<AiAlias[]> {
    const query = AiRepository.aliasesQuery(this.scope.companyId, kind);
    return AiRepository.mapAliases(await this.db.getAll(query.sql, query.params));
  }

  watchAliases(kind: string | null | undefined, onData: (aliases: AiAlias[]) => void, onError?: OnError) {
    const query = AiRepository.aliasesQuery(this.scope.companyId, kind);
    return watchQuery(this.db, query, AiRepository.mapAliases, onData, onError);
  }

  /** Saves which record a user's words meant, and returns the id of the alias. */
  async recordPick(pick: AliasPick, at: Date = new Date()): Promise<string> {
    const { companyId, userId } = this.scope;
    // `at` is the time of the pick as well as the time of the row's stamps, so both agree when a
    // caller passes an earlier date.
    const stamps = { hlc: this.hlc, now: at.toISOString() };
    const columns = {
      phrase: pick.phrase.trim(),
      lang: pick.lang ?? null,
      target_id: pick.targetId,
      last_used_at: stamps.now,
    };
    // The lookup and the write share one transaction. Otherwise two picks at the same time could
    // both find no alias and add two, or both read the same count and lose a use.
    return this.db.writeTransaction(async (tx) => {
      // An alias is found by kind and folded phrase, not by target, so the same words can stand
      // for a party and for an item at once. If several rows match, the oldest is used.
      const known = await tx.getOptional(
        `SELECT id, target_id, hits FROM ai_aliases
          WHERE company_id = ? AND kind = ? AND phrase_folded = ? AND deleted_at IS NULL ORDER BY created_at, id LIMIT 1`,
        [companyId, pick.kind, pick.phraseFolded],
      );
      if (known) {
        // A second pick of the same record turns 1 into 2. A pick of another record starts at 1,
        // because the earlier uses say nothing about the new target.
        const hits = known.target_id === pick.targetId ? (int(known, 'hits') ?? 0) + 1 : 1;
        // The phrase and the language are replaced by those of the latest pick, while `created_by`
        // keeps the first user.
        await updateRow(tx, 'ai_aliases', text(known, 'id'), { ...columns, hits }, stamps);
        return text(known, 'id');
      }
      const id = this.uuid();
      const names = { kind: pick.kind, phrase_folded: pick.phraseFolded, hits: 1, created_by: userId };
      await insertRows(tx, 'ai_aliases', [{ id, ...columns, ...names, ...insertStamp(this.scope, stamps) }]);
      return id;
    });
  }

  async deleteAlias(id: string): Promise<void> {
    await followRows(this.db, 'ai_aliases', [id], { hlc: this.hlc });
    const stamp = updateStamp(this.stamps());
    // The row stays in the table, but `aliasesQuery` and `recordPick` no longer see it. The
    // conditions leave aliases of other companies alone, and keep the first deletion time if the
    // alias is deleted twice.
    await this.db.execute(
      `UPDATE ai_aliases SET deleted_at = ?, updated_at = ?, hlc = ?, sync_status = ?
        WHERE id = ? AND company_id = ? AND deleted_at IS NULL`,
      [stamp.updated_at, stamp.updated_at, stamp.hlc, stamp.sync_status, id, this.scope.companyId],
    );
  }

  async getPreferences(): Promise<AiPreferences> {
    const query = AiRepository.preferencesQuery(this.scope.companyId, this.scope.userId);
    return mapAiPreferences(await this.db.getAll(query.sql, query.params));
  }

  watchPreferences(onData: (preferences: AiPreferences) => void, onError?: OnError) {
    const query = AiRepository.preferencesQuery(this.scope.companyId, this.scope.userId);
    return watchQuery(this.db, query, mapAiPreferences, onData, onError);
  }

  /** Changes the given preferences only. */
  async savePreferences(given: Partial<AiPreferences>): Promise<void> {
    const columns = aiPreferenceColumns(given);
    // Without this check, an empty change would still stamp the row, or add one full of defaults.
    if (Object.keys(columns).length === 0) return;
    const { companyId, userId } = this.scope;
    const stamps = this.stamps();
    const query = AiRepository.preferencesQuery(companyId, userId);
    await this.db.writeTransaction(async (tx) => {
      // Uses the same query as `getPreferences`, so if there are two rows, the change goes to the
      // one that is read.
      const stored = await tx.getOptional(query.sql, query.params);
      if (stored) {
        await updateRow(tx, 'ai_preferences', text(stored, 'id'), columns, stamps);
        return;
      }
      // The order matters: given values replace the defaults. A first save of only `vadSilenceMs:
      // 200` stores 500 along with the defaults for the rest. Those must be written too, because
      // `mapAiPreferences` does not fill gaps in an existing row.
      const row = { ...aiPreferenceColumns(DEFAULT_AI_PREFERENCES), ...columns, ...insertStamp(this.scope, stamps) };
      await insertRows(tx, 'ai_preferences', [{ ...row, id: this.uuid(), user_id: userId }]);
    });
  }

  /** Counts one more use of a habit. Starts again at 1 after the habits were cleared. */
  async bumpHabit({ kind, key }: { kind: string; key: string }, at: Date = new Date()): Promise<void> {
    const { companyId, userId } = this.scope;
    const stamps = { hlc: this.hlc, now: at.toISOString() };
    await this.db.writeTransaction(async (tx) => {
      // Unlike the lookup in `recordPick`, this one also finds deleted rows, so a cleared habit
      // gets its old row back instead of a second one.
      const known = await tx.getOptional(
        `SELECT id, count, deleted_at FROM ai_habits
          WHERE company_id = ? AND user_id = ? AND kind = ? AND key = ? ORDER BY created_at, id LIMIT 1`,
        [companyId, userId, kind, key],
      );
      if (known) {
        const count = str(known, 'deleted_at') === null ? (int(known, 'count') ?? 0) + 1 : 1;
        // Setting `deleted_at` to null makes a cleared habit visible to `topHabits` again.
        const changes = { count, last_at: stamps.now, deleted_at: null };
        await updateRow(tx, 'ai_habits', text(known, 'id'), changes, stamps);
        return;
      }
      const habit = { id: this.uuid(), user_id: userId, kind, key, count: 1, last_at: stamps.now };
      await insertRows(tx, 'ai_habits', [{ ...habit, ...insertStamp(this.scope, stamps) }]);
    });
  }

  /**
   * Ranks the user's habits of one kind by their weight at `now`. The weight changes with time and
   * is not stored, so all matching rows are loaded, weighed and sorted before the limit applies.
   * With the defaults, 4 uses 30 days ago weigh 2 and come after 3 uses today.
   */
  async topHabits(
    kind: string,
    { halfLifeDays = 30, limit = 3, now = new Date() }: { halfLifeDays?: number; limit?: number; now?: Date } = {},
  ): Promise<HabitRank[]> {
    const rows = await this.db.getAll(
      `SELECT key, count, last_at FROM ai_habits
        WHERE company_id = ? AND user_id = ? AND kind = ? AND deleted_at IS NULL AND count > 0`,
      [this.scope.companyId, this.scope.userId, kind],
    );
    return rows
      .map((row) => {
        const [count, lastAt] = [int(row, 'count') ?? 0, str(row, 'last_at')];
        return { key: text(row, 'key'), count, lastAt, weight: decayedWeight(count, lastAt, now, halfLifeDays) };
      })
      .sort(compareHabits)
      .slice(0, limit);
  }

  async clearHabits(): Promise<void> {
    const stamps = this.stamps();
    await this.db.writeTransaction(async (tx) => {
      // Only habits that are not deleted yet are selected, so those cleared earlier keep their
      // deletion time.
      const habits = await tx.getAll(
        'SELECT id FROM ai_habits WHERE company_id = ? AND user_id = ? AND deleted_at IS NULL',
        [this.scope.companyId, this.scope.userId],
      );
      const ids = habits.map((habit) => text(habit, 'id'));
      await updateRows(tx, 'ai_habits', ids, { deleted_at: stamps.now }, stamps);
    });
  }
}
