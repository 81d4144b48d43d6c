import type { LineBatch } from '@/data/stock/batches';
import type { BatchStock } from '@/data/stock/batchSerialRepository';
import { fixedString } from '@/domain/money/decimal';
import { plainDecimal } from '@/domain/money/plainDecimal';
import { isDateShaped } from '@/domain/shared/dateShape';
import { isExpired } from '@/domain/stock/batchDate';
import { parseQty } from '../parseQty';
import { formatBatchDate } from './batchDates';
import type { BatchSerialSettings } from './trackingSettings';

/** The details of a batch as text. Missing ones are empty. */
export interface BatchCells {
  readonly batchNo: string;
  readonly mrp: string;
  readonly modelNo: string;
  readonly size: string;
  readonly exp: string;
  readonly mfg: string;
}

export type BatchField = keyof BatchCells;

export interface BatchView extends BatchCells {
  readonly id: string;
  readonly expired: boolean;
  /** Decimal number as text. */
  readonly stock: string;
}

type DateForms = Pick<BatchSerialSettings, 'expiryFormat' | 'mfgFormat'>;

/** Whether a text is a valid MRP. It is stored as text and belongs to the batch's identity, so only plain digits will do. */
export const isMrp = (text: string): boolean => plainDecimal(text)?.gte(0) === true;

export function showMrp(mrp: string | null | undefined): string {
  const amount = parseQty(mrp ?? '');
  return amount ? fixedString(amount, 2) : (mrp?.trim() ?? '');
}

export function batchCells(batch: LineBatch | null | undefined, cfg: DateForms): BatchCells {
  return {
    batchNo: batch?.batchNo ?? '',
    mrp: showMrp(batch?.mrp),
    modelNo: batch?.modelNo ?? '',
    size: batch?.size ?? '',
    exp: formatBatchDate(batch?.expDate, cfg.expiryFormat),
    mfg: formatBatchDate(batch?.mfgDate, cfg.mfgFormat),
  };
}

function expiredOn(day: string, batch: LineBatch | null | undefined, { expiryFormat }: DateForms): boolean {
  const expDate = batch?.expDate?.trim() ?? '';
  return isDateShaped(expDate) && isExpired(expDate, expiryFormat, day);
}

export function batchViews(batches: readonly BatchStock[], cfg: DateForms, today: string): BatchView[] {
  return batches.map((batch) => ({
    id: batch.id,
    ...batchCells(batch, cfg),
    expired: expiredOn(today, batch, cfg),
    stock: batch.stock,
  }));
}

/** Ids of the batches that are expired on a day. */
export const expiredBatches = (
  batches: readonly BatchStock[],
  day: string,
  cfg: DateForms,
): ReadonlySet<string | null> => new Set(batches.filter((batch) => expiredOn(day, batch, cfg)).map(({ id }) => id));

/** The lines of a bill whose batch was already expired on the bill's date. */
export function expiredBatchLines(
  lines: readonly { readonly name: string; readonly batch?: LineBatch | null }[],
  billDate: string,
  cfg: DateForms,
): { name: string; batchNo: string; exp: string }[] {
  if (!isDateShaped(billDate.trim())) return [];
  return lines
    .filter(({ batch }) => expiredOn(billDate, batch, cfg))
    .map(({ name, batch }) => {
      const { batchNo, exp } = batchCells(batch, cfg);
      return { name, batchNo, exp };
    });
}

/** Name of a batch field in the settings, which call `exp` "expiry". */
const settingOf = <Field extends BatchField>(field: Field) =>
  (field === 'exp' ? 'expiry' : field) as Exclude<Field, 'exp'> | 'expiry';

/** Each of the given fields that the batch has, with its label, e.g. "MRP 120.00". */
export const labelledBatchCells = (
  cells: BatchCells,
  labels: BatchSerialSettings['labels'],
  order: readonly BatchField[],
) => order.filter((field) => cells[field]).map((field) => `${labels[settingOf(field)]} ${cells[field]}`);

/** The details that the company uses and the batch has, e.g. "MRP 120.00 · Size XL". */
export function batchFacts(
  cells: BatchCells,
  { fields, labels }: Pick<BatchSerialSettings, 'fields' | 'labels'>,
  order: readonly Exclude<BatchField, 'batchNo'>[],
): string {
  const used = order.filter((field) => fields[settingOf(field)]);
  return labelledBatchCells(cells, labels, used).join(' · ');
}

/** All batch details and serial numbers of a saved line, even those whose fields were switched off since. */
export function savedLineTracking(
  cfg: BatchSerialSettings,
  batch: LineBatch | null | undefined,
  serialNos: readonly string[],
): string {
  const parts = labelledBatchCells(batchCells(batch, cfg), cfg.labels, [
    'batchNo',
    'exp',
    'mrp',
    'modelNo',
    'size',
    'mfg',
  ]);
  if (serialNos.length > 0) parts.push(`${cfg.labels.serial}: ${serialNos.join(', ')}`);
  return parts.join(' · ');
}
