import type { LineBatch } from '@/data/stock/batches';
import type { SettingValues } from '@/domain/settings/settingsRegistry';
import type { ItemDetailKey } from '@/printing/model/columns';
import type { ItemDetailLabels, PrintColumn, PrintLine } from '@/printing/model/printModel';
import { formatBatchDate } from '../../stock/tracking/batchDates';
import { type BatchSerialSettings, batchSerialSettings } from '../../stock/tracking/trackingSettings';
import { itemDetailsOn } from '../settings/printOptions';

/** Details without a value are absent. */
export type BatchPrintValues = Readonly<Partial<Record<ItemDetailKey | 'mrp', string>>>;

export const itemDetailLabels = ({ labels }: Pick<BatchSerialSettings, 'labels'>): ItemDetailLabels => ({
  batch_no: labels.batchNo,
  expiry: labels.expiry,
  mfg_date: labels.mfg,
  size: labels.size,
  model: labels.modelNo,
  serial: labels.serial,
});

export function batchPrintValues(
  batch: LineBatch | null,
  serialNos: readonly string[],
  { expiryFormat, mfgFormat }: Pick<BatchSerialSettings, 'expiryFormat' | 'mfgFormat'>,
): BatchPrintValues {
  const texts = {
    batch_no: batch?.batchNo.trim(),
    expiry: formatBatchDate(batch?.expDate, expiryFormat),
    mfg_date: formatBatchDate(batch?.mfgDate, mfgFormat),
    model: batch?.modelNo?.trim(),
    size: batch?.size?.trim(),
    mrp: batch?.mrp?.trim(),
    serial: serialNos.join(', '),
  };
  return Object.fromEntries(Object.entries(texts).filter(([, text]) => text));
}

/** Adds a column after the name for each batch detail that is switched on and that any line has. */
export function withBatchColumns(
  columns: readonly PrintColumn[],
  lines: readonly PrintLine[],
  details: readonly ItemDetailKey[],
  labels: ItemDetailLabels,
): PrintColumn[] {
  const added = (['batch_no', 'expiry', 'mfg_date', 'model', 'size'] as const)
    .filter((key) => details.includes(key) && lines.some((line) => line[key]))
    .map((key) => ({ key, label: labels[key], numeric: false }));
  const at = columns.findIndex(({ key }) => key === 'name') + 1 || columns.length;
  return [...columns.slice(0, at), ...added, ...columns.slice(at)];
}

export const serialDetails = (
  { serial }: BatchPrintValues,
  details: readonly ItemDetailKey[],
  labels: ItemDetailLabels,
): string[] => (serial && details.includes('serial') ? [`${labels.serial}: ${serial}`] : []);

/** Adds batch details and serial numbers to the lines and columns of a document, as far as the company prints them. */
export function withItemDetails(lines: readonly PrintLine[], columns: readonly PrintColumn[], values: SettingValues) {
  const printedDetails = itemDetailsOn(values, 'print');
  const labels = itemDetailLabels(batchSerialSettings(values));
  return {
    lines: lines.map((line): PrintLine => {
      const details = serialDetails(line, printedDetails, labels);
      return details.length > 0 ? { ...line, details } : line;
    }),
    columns: withBatchColumns(columns, lines, printedDetails, labels),
    itemDetailLabels: labels,
  };
}
