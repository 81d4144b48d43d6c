import { Accounts } from '@/domain/ledger/accounts';
import { type Decimal, sum, toDecimal, zero } from '@/domain/money/decimal';
import { rupeesToPaise } from '@/domain/money/paise';
import { Fifo } from '@/domain/stock/fifo';
import { FinalizeException } from '../finalizer/failures';
import type { RowWriter } from '../finalizer/records';
import { type JournalInput, type JournalLineInput, writeJournal } from '../ledger/journalWriter';
import { LedgerQueries, type StockPlace } from '../ledger/ledgerQueries';
import { PostingRepository } from '../ledger/postingRepository';
import type { DbReader, DbTransaction } from '../store/database';
import { indiaTime } from '../store/indiaTime';
import { nowIso } from '../store/nowIso';
import { readQuery } from '../store/readQuery';
import { minor, num, str, text } from '../store/rowReaders';
import { updateRow } from '../store/rowStamp';
import { type ColumnRecord, sql, sqlList } from '../store/sql';
import { watchQuery } from '../store/watchQuery';
import { type BatchSerialLine, type LineBatch, resolveBatchSerials } from './batches';
import { ensureBatches, ensureSerials, serialReversal, writeSerialMovements } from './batchWriters';
import { correctBatches } from './correctedBatches';
import { ItemCost } from './itemCost';
import { soleOpening } from './soleOpening';
import { type StockMovementInput, writeStockMovements } from './stockMovements';
import {
  godownMovesQuery,
  type ItemMovement,
  type MovementsRange,
  mapLowest,
  mapMovements,
  mapReserved,
  movementsQuery,
  reservedQuery,
  UNEXPLAINED,
} from './stockQueries';

export interface BatchQuantity {
  readonly batch: LineBatch;
  readonly qty: Decimal;
}

interface StockEntry extends StockPlace {
  readonly orgId: string;
  /** How the quantity is split into batches. */
  readonly batches?: readonly BatchQuantity[];
  readonly serialNos?: readonly string[];
}

export interface OpeningStockInput extends StockEntry {
  /** In the base unit. */
  readonly qty: Decimal;
  readonly costPerUnit: Decimal;
  /** The opening date at 00:00 UTC. */
  readonly asOf: Date;
}

export interface StockAdjustmentInput extends StockEntry {
  /** In the base unit. Above 0 adds stock, below 0 removes it. */
  readonly delta: Decimal;
  /** Null if the user entered none. Added stock is then valued at the item's last cost. */
  readonly costPerUnit: Decimal | null;
  readonly reason?: string;
  /** Absent means now. */
  readonly at?: Date;
}

export interface TrackedStockEntry extends StockEntry {
  readonly qtyDelta: Decimal;
  readonly sourceType: 'opening' | 'adjustment';
  readonly sourceId: string;
  readonly at: Date;
  /** Ids of the batches in the stored entry that this entry replaces. */
  readonly formerBatchIds?: readonly string[];
  /**
   * Replaces the item's own tracking, for `restateOpeningStock`. The batches and serial numbers then need not add up to
   * the quantity.
   */
  readonly agreed?: BatchSerialLine['agreed'];
}

// Date in India. Between midnight and 05:30, the UTC date is still the day before, and on 1 April even in the previous
// fiscal year.
function dateOnly(at: Date): string {
  return indiaTime(at.toISOString()).date;
}

/** Debits inventory and credits the account `against`. If the value is below 0, it does the opposite. */
function inventoryLines(value: bigint, against: string): JournalLineInput[] {
  const amount = value < 0n ? -value : value;
  const [debited, credited] = value < 0n ? [against, Accounts.inventory] : [Accounts.inventory, against];
  return [
    { account: debited, debit: amount, credit: 0n },
    { account: credited, debit: 0n, credit: amount },
  ];
}

/**
 * Refuses serial numbers that are already in stock, e.g. from a colleague's purchase. Numbers that the entry had before
 * are allowed.
 */
async function assertNotInStock(tx: DbTransaction, sourceId: string, companyId: string, serialIds: readonly string[]) {
  if (serialIds.length === 0) return;
  const query = sql`SELECT 1 FROM serial_movements WHERE company_id = ${companyId} AND serial_id IN (${sqlList(serialIds)})
    GROUP BY serial_id HAVING SUM(qty_delta) > 0 AND SUM(source_id = ${sourceId}) = 0 LIMIT 1`;
  if (await tx.getOptional(query.sql, query.params)) throw new FinalizeException('serial_in_stock');
}

async function lastCost(tx: DbReader, { companyId, itemId }: StockPlace, day: string): Promise<Decimal> {
  const { events, fallback } = await readQuery(tx, ItemCost.query(companyId, itemId), ItemCost.map);
  return Fifo.lastCost(events, day, fallback);
}

/** Reads the stock of items, and writes opening stock and adjustments. */
export class StockRepository extends PostingRepository {
  static stockQuery = LedgerQueries.stockQuery;
  static mapStock = LedgerQueries.mapStock;
  static godownMovesQuery = godownMovesQuery;
  static mapLowest = mapLowest;
  static reservedQuery = reservedQuery;
  static mapReserved = mapReserved;
  static movementsQuery = movementsQuery;
  static mapMovements = mapMovements;

  watchStock(of: StockPlace, onResult: (stock: Decimal) => void, onError?: (error: unknown) => void) {
    return watchQuery(this.db, StockRepository.stockQuery(of), StockRepository.mapStock, onResult, onError);
  }

  watchMovements(
    of: MovementsRange,
    onResult: (movements: ItemMovement[]) => void,
    onError?: (error: unknown) => void,
  ) {
    return watchQuery(this.db, movementsQuery(of), mapMovements, onResult, onError);
  }

  /**
   * Sets the item's opening stock in the godown `input.branchId`. The former opening stock is reversed, even if it was
   * in another godown.
   */
  recordOpeningStock(input: OpeningStockInput): Promise<void> {
    return this.db.writeTransaction((tx) => this.writeOpening(tx, input));
  }

  /**
   * Like `recordOpeningStock`, but `decide` calculates the new opening stock in the transaction, from the stored one.
   * If it returns null, nothing changes. Keeps batches and serial numbers while the item's tracking is switched off.
   * `itemChanges` are other columns of the item, written in the same transaction.
   */
  restateOpeningStock(
    decide: (tx: DbReader) => Promise<OpeningStockInput | null>,
    itemChanges?: ColumnRecord,
  ): Promise<void> {
    return this.db.writeTransaction(async (tx) => {
      const input = await decide(tx);
      const agreed = { tracking: 'batch', serialFactor: null } as const;
      if (input) await this.writeOpening(tx, { ...input, agreed }, itemChanges);
    });
  }

  /**
   * Deletes an item together with its opening stock, and returns a function that restores both. Without its item, the
   * opening stock would count as a loss. Returns null and changes nothing if other entries moved the item's stock, or
   * if the opening stock is dated before `lockBefore`.
   */
  deleteWithOpening(itemId: string, lockBefore: string): Promise<(() => Promise<void>) | null> {
    return this.db.writeTransaction(async (tx) => {
      const opening = await soleOpening(tx, itemId);
      if (!opening || dateOnly(opening.asOf) < lockBefore) return null;
      await this.writeOpening(tx, { ...opening, qty: zero, batches: [], serialNos: [] }, { deleted_at: nowIso() });
      return () => this.restateOpeningStock(async () => opening, { deleted_at: null });
    });
  }

  async adjustStock(input: StockAdjustmentInput): Promise<void> {
    const { orgId, companyId, branchId, delta, costPerUnit, reason, at = new Date() } = input;
    if (delta.isZero()) return;
    const source = { sourceType: 'adjustment', sourceId: this.uuid() } as const;
    await this.db.writeTransaction(async (tx) => {
      const unitCost = costPerUnit ?? (delta.gt(0) ? await lastCost(tx, input, dateOnly(at)) : zero);
      const value = rupeesToPaise(delta.times(unitCost));
      await this.writeTracked(tx, { ...input, ...source, qtyDelta: delta, at });
      // The reason is stored in a journal entry, even if the goods cost nothing. Such an entry has no lines.
      if (value === 0n && !reason) return;
      const lines = value === 0n ? [] : inventoryLines(value, Accounts.stockAdjustment);
      const entry = { orgId, companyId, branchId, ...source, narration: reason || UNEXPLAINED, lines };
      await this.writeJournal(tx, { ...entry, date: at });
    });
  }

  /**
   * Reverses an item's entries of one type, e.g. its opening stock, each on its own date. With today's date, last
   * year's accounts would still contain them.
   */
  async reverseExisting(
    tx: DbTransaction,
    orgId: string,
    companyId: string,
    branchId: string,
    itemId: string,
    sourceType: string,
  ): Promise<readonly StockMovementInput[]> {
    const source = { sourceType: 'reversal', sourceId: itemId };
    const movementRows = await tx.getAll(
      `SELECT branch_id, batch_id, moved_at, qty_delta FROM stock_movements
        WHERE company_id = ? AND item_id = ? AND source_id = ? AND source_type IN (?, 'reversal') ORDER BY created_at, hlc`,
      [companyId, itemId, itemId, sourceType],
    );
    const inEffect = new Map<string, StockMovementInput>();
    for (const row of movementRows) {
      const [godown, batchId, movedAt] = [text(row, 'branch_id'), str(row, 'batch_id'), text(row, 'moved_at')];
      const key = JSON.stringify([godown, batchId, movedAt]);
      const qtyDelta = (inEffect.get(key)?.qtyDelta ?? zero).minus(num(row, 'qty_delta'));
      const place = { orgId, companyId, branchId: godown, itemId, batchId };
      inEffect.set(key, { ...place, ...source, qtyDelta, at: new Date(movedAt) });
    }
    const reversals = [...inEffect.values()].filter((movement) => !movement.qtyDelta.isZero());
    await writeStockMovements(tx, this.context(), reversals);

    const serials = await serialReversal(tx, itemId, [sourceType, 'reversal'], itemId);
    const movedAt = movementRows.map((row) => text(row, 'moved_at')).at(-1) ?? nowIso();
    await writeSerialMovements(tx, this.writer(), { orgId, companyId, ...source, movedAt }, serials);

    const journalRows = await tx.getAll(
      `SELECT e.entry_date, l.account_code, SUM(l.debit_minor - l.credit_minor) AS net
        FROM journal_entries e JOIN journal_lines l ON l.entry_id = e.id
        WHERE e.company_id = ? AND e.source_id = ? AND e.source_type IN (?, 'reversal')
        GROUP BY e.entry_date, l.account_code HAVING SUM(l.debit_minor - l.credit_minor) <> 0
        ORDER BY e.entry_date, MIN(l.hlc)`,
      [companyId, itemId, sourceType],
    );
    for (const date of new Set(journalRows.map((row) => text(row, 'entry_date')))) {
      const lines = journalRows
        .filter((row) => text(row, 'entry_date') === date)
        .map((row) => {
          const net = minor(row, 'net');
          return { account: text(row, 'account_code'), debit: net < 0n ? -net : 0n, credit: net > 0n ? net : 0n };
        });
      const entry = { orgId, companyId, branchId, ...source, date, narration: 'Reversal of opening stock', lines };
      await writeJournal(tx, entry, this.context());
    }
    return reversals;
  }

  async writeMovement(tx: DbTransaction, movement: StockMovementInput): Promise<string> {
    const [id = ''] = await writeStockMovements(tx, this.context(), [movement]);
    return id;
  }

  /** Creates ids and timestamps for the rows of one operation. */
  writer(): RowWriter {
    return { uuid: this.uuid, hlc: () => this.hlc.next(), deviceId: this.deviceId, now: nowIso() };
  }

  /** Writes the stock movements of an entry, with its batches and serial numbers. */
  async writeTracked(tx: DbTransaction, entry: TrackedStockEntry): Promise<void> {
    const {
      orgId,
      companyId,
      branchId,
      itemId,
      qtyDelta,
      sourceType,
      sourceId,
      at,
      batches = [],
      serialNos = [],
      agreed,
    } = entry;
    // The batches of a restated opening stock need not add up to its quantity. A movement without a batch makes up the
    // difference, e.g. -2 for a quantity of 3 with 5 pieces in batches.
    const isRestated = Boolean(agreed);
    const isReceived = isRestated || qtyDelta.gt(0);
    const sign = isReceived ? 1 : -1;
    const unbatched = qtyDelta.minus(sum(batches.map(({ qty }) => qty)).times(sign));
    if (batches.some(({ qty }) => !qty.gt(0)) || (batches.length > 0 && !isRestated && !unbatched.isZero())) {
      throw new Error('batch_total_mismatch');
    }
    if (isReceived) {
      const after = batches.map(({ batch }) => ({ itemId, batch }));
      await correctBatches(tx, this.context(), { companyId, sourceId, before: entry.formerBatchIds ?? [], after });
    }
    const { lines, problem } = await resolveBatchSerials(
      tx,
      companyId,
      [
        ...batches.map(({ batch, qty }) => ({ itemId, qty, batch, agreed })),
        { itemId, qty: isRestated ? toDecimal(`${serialNos.length}`) : qtyDelta.abs(), serialNos, agreed },
      ],
      { formerBatchIds: entry.formerBatchIds, isReceived },
    );
    if (problem) throw new Error(problem);

    const writer = this.writer();
    const ids = lines.map((line) => line.batchId);
    const batchesToStore = batches.map(({ batch }, index) => ({ itemId, batchId: ids[index] ?? '', batch }));
    await ensureBatches(tx, writer, orgId, companyId, batchesToStore);
    const movement = { orgId, companyId, branchId, itemId, sourceType, sourceId, at };
    const [firstId = null] = await writeStockMovements(tx, this.context(), [
      ...batches.map(({ qty }, index) => ({ ...movement, qtyDelta: qty.times(sign), batchId: ids[index] })),
      ...(unbatched.isZero() ? [] : [{ ...movement, qtyDelta: unbatched }]),
    ]);

    const numbers = (lines.at(-1)?.serialNos ?? []).map((serialNo) => ({ itemId, serialNo }));
    const serialIds = await ensureSerials(tx, writer, orgId, companyId, numbers);
    if (isReceived) await assertNotInStock(tx, sourceId, companyId, serialIds);
    await writeSerialMovements(
      tx,
      writer,
      { orgId, companyId, sourceType, sourceId, movedAt: at.toISOString() },
      serialIds.map((serialId) => ({ itemId, serialId, branchId, qtyDelta: sign, sourceLineId: firstId })),
    );
  }

  async writeJournal(tx: DbTransaction, input: Omit<JournalInput, 'date'> & { readonly date: Date }): Promise<void> {
    await writeJournal(tx, { ...input, date: dateOnly(input.date) }, this.context());
  }

  private async writeOpening(
    tx: DbTransaction,
    input: OpeningStockInput & Pick<TrackedStockEntry, 'agreed'>,
    itemChanges: ColumnRecord = {},
  ): Promise<void> {
    const { orgId, companyId, branchId, itemId, qty, costPerUnit, asOf } = input;
    const value = rupeesToPaise(qty.times(costPerUnit));
    const reversals = await this.reverseExisting(tx, orgId, companyId, branchId, itemId, 'opening');
    const formerBatchIds = reversals.flatMap(({ batchId }) => batchId ?? []);
    if (!qty.isZero() || input.batches?.length || input.serialNos?.length) {
      const source = { sourceType: 'opening', sourceId: itemId } as const;
      await this.writeTracked(tx, { ...input, ...source, qtyDelta: qty, at: asOf, formerBatchIds });
      if (value !== 0n) {
        const lines = inventoryLines(value, Accounts.openingEquity);
        const entry = { orgId, companyId, branchId, ...source, narration: 'Opening stock', lines };
        await this.writeJournal(tx, { ...entry, date: asOf });
      }
    }
    const itemFields = {
      opening_qty: qty.toString(),
      opening_price: costPerUnit.toString(),
      opening_as_of: dateOnly(asOf),
      ...itemChanges,
    };
    await updateRow(tx, 'items', itemId, itemFields, this.context());
  }
}
