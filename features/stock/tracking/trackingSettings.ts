import type { PlainMessageId } from '@/core/messages/useT';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import type { EntryKind } from '@/domain/ledger/stockEntry';
import { SettingsRegistry, type SettingValues } from '@/domain/settings/settingsRegistry';
import type { BatchDateForm } from '@/domain/stock/batchDate';

export type Tracking = 'batch' | 'serial' | 'none';

/** The company's settings for batches and serial numbers, with the labels of their fields. */
export type BatchSerialSettings = ReturnType<typeof batchSerialSettings>;

export function batchSerialSettings(settings: SettingValues) {
  const on = (name: string) => SettingsRegistry.enabled(settings, `item_fields.${name}`);
  const text = (name: string) => SettingsRegistry.stringValue(settings, `item_fields.${name}`);
  const form = (name: string): BatchDateForm => (text(name) === 'dd_mm_yy' ? 'dd_mm_yy' : 'mm_yy');
  const batch = on('batch');
  const mrp = batch && on('mrp') && on('batch_mrp');
  return {
    batch,
    serial: on('serial'),
    fields: {
      expiry: batch && on('expiry_date'),
      mfg: batch && on('mfg_date'),
      modelNo: batch && on('model_no'),
      size: batch && on('size'),
      mrp,
    },
    expiryFormat: form('expiry_format'),
    mfgFormat: form('mfg_format'),
    labels: {
      batchNo: text('batch_label'),
      expiry: text('expiry_label'),
      mfg: text('mfg_label'),
      modelNo: text('model_no_label'),
      size: text('size_label'),
      mrp: text('mrp_label'),
      serial: text('serial_label'),
    },
    priceFromBatchMrp: mrp && on('sale_price_from_mrp'),
  };
}

export const batchColumns = ({ batch, fields }: BatchSerialSettings) => ({ batchNo: batch, ...fields });

/** How an item is tracked. Without `cfg`, the company's settings are ignored. */
export function trackingOf(
  item: { readonly trackBatch: boolean; readonly trackSerial: boolean },
  cfg?: Pick<BatchSerialSettings, 'batch' | 'serial'>,
): Tracking {
  if (item.trackBatch && (cfg?.batch ?? true)) return 'batch';
  return item.trackSerial && (cfg?.serial ?? true) ? 'serial' : 'none';
}

export const trackingChoices = (cfg: BatchSerialSettings) => (['batch', 'serial'] as const).filter((way) => cfg[way]);

/** The name of a kind of entry, for the title of the dialog. For a document, this is the name of its type. */
export function trackKindTitle(kind: EntryKind | null): PlainMessageId {
  if (kind === 'opening') return 'bs_kindOpening';
  const spec = kind && DocTypeSpecs.find(kind);
  return spec ? (spec.titleId as PlainMessageId) : 'bs_kindAdjust';
}
