import type { PlainMessageId } from '@/core/messages/useT';
import { batchFields, type LineBatch, lineBatchId, namedBatch } from '@/data/stock/batches';
import type { BatchStock } from '@/data/stock/batchSerialRepository';
import { plainDecimal } from '@/domain/money/plainDecimal';
import { letterCount } from '@/domain/shared/fieldProblem';
import { BATCH_NO_MAX } from '@/domain/stock/batchSerial';
import { isNumberAlone } from '@/domain/stock/meantBatch';
import { ungrouped } from '../../shared/values/parseAmount';
import { type BatchField, isMrp } from './batchCells';
import { batchDateSelected, parseBatchDate } from './batchDates';
import {
  type BatchDialogState,
  type BatchRow,
  batchDialogTotal,
  batchRowEditable,
  namesBatch,
  type PickedBatch,
} from './batchDialogState';
import type { BatchSerialSettings } from './trackingSettings';

/** `qty` is kept as it was typed, e.g. "2.50". */
export interface BatchPick extends PickedBatch {
  readonly batchId: string;
}

/** The error of each row, by the row's key. */
export type BatchRowErrors = Readonly<Record<string, PlainMessageId>>;

interface Context {
  readonly companyId: string;
  readonly itemId: string;
  readonly cfg: BatchSerialSettings;
  readonly batches: readonly BatchStock[];
  /**
   * Whether new batches can be entered, e.g. on a purchase. If absent, new rows are read exactly as typed: they never mean
   * a stored batch, and those without a quantity are left out.
   */
  readonly newRows?: boolean;
}

const typedBatch = (row: BatchRow, cfg: BatchSerialSettings): LineBatch => ({
  batchNo: row.batchNo.trim(),
  mrp: ungrouped(row.mrp) || null,
  modelNo: row.modelNo.trim(),
  size: row.size.trim(),
  mfgDate: batchDateSelected(row.mfg, cfg.mfgFormat),
  expDate: batchDateSelected(row.exp, cfg.expiryFormat),
});

function problemOf(row: BatchRow, { batchNo, mrp }: LineBatch, cfg: BatchSerialSettings): PlainMessageId | null {
  if (!batchNo) return 'bs_err_batchNoRequired';
  if (letterCount(batchNo) > BATCH_NO_MAX) return 'bs_err_batchNoTooLong';
  if (mrp && !isMrp(mrp)) return 'bs_err_mrp';
  const dates = [parseBatchDate(row.mfg, cfg.mfgFormat), parseBatchDate(row.exp, cfg.expiryFormat)];
  return dates.includes('invalid') ? 'bs_err_date' : null;
}

/** The batch that a row means, or the message for its error. */
function batchOf(row: BatchRow, { itemId, cfg, batches, newRows }: Context): LineBatch | PlainMessageId {
  const { opened, existingId } = row;
  const isAsOpened = opened && Object.entries(opened.text).every(([field, text]) => row[field as BatchField] === text);
  if (isAsOpened) return opened.batch;
  const stored = batchRowEditable(row) ? undefined : batches.find(({ id }) => id === existingId);
  if (stored) return { id: stored.id, ...batchFields(stored) };

  const batch = typedBatch(row, cfg);
  const problem = problemOf(row, batch, cfg);
  if (problem) return problem;
  if (newRows === undefined) return batch;
  // Where new batches can be entered, the typed details are saved as they are, with one exception: in a new row, a
  // batch number alone can mean a stored batch.
  const isNew = newRows && (opened !== null || !isNumberAlone({ itemId, ...batchFields(batch) }));
  const matchedBatch = isNew ? batch : namedBatch(itemId, batch, batches);
  return matchedBatch ?? (newRows ? batch : 'bs_err_severalBatches');
}

/** Returns the chosen batches, or the errors of the rows. In the dialog, a new batch without a quantity is an error. */
export function saveBatchDialog(
  state: BatchDialogState,
  context: Context,
): { ok: true; picks: BatchPick[]; total: string } | { ok: false; errors: BatchRowErrors } {
  const picks: BatchPick[] = [];
  const errors: Record<string, PlainMessageId> = {};
  for (const row of state.rows) {
    const qty = row.qty.trim();
    if (qty === '' || plainDecimal(qty)?.lte(0)) {
      if (context.newRows !== undefined && row.existingId === null && namesBatch(row))
        errors[row.key] = 'bs_err_batchQty';
      continue;
    }
    const found = plainDecimal(qty) ? batchOf(row, context) : 'bs_err_qty';
    if (typeof found === 'string') errors[row.key] = found;
    else picks.push({ batch: found, batchId: lineBatchId(context.companyId, context.itemId, found), qty });
  }
  return Object.keys(errors).length > 0 ? { ok: false, errors } : { ok: true, picks, total: batchDialogTotal(state) };
}
