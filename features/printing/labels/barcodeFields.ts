import type { BatchStock, SerialStock } from '@/data/stock/batchSerialRepository';
import { type Decimal, unsignedZero, zero } from '@/domain/money/decimal';
import { showMrp } from '../../stock/tracking/batchCells';
import { formatBatchDate } from '../../stock/tracking/batchDates';
import type { BatchSerialSettings } from '../../stock/tracking/trackingSettings';
import type { BarcodeItem } from './barcodeItem';

/** The fields that the header and the lines of a label can show, in the order in which they are offered. */
export const barcodeFields = [
  'company_name',
  'item_name',
  'sale_price',
  'discount',
  'mrp',
  'batch_no',
  'model_no',
  'mfg_date',
  'exp_date',
  'serial_no',
] as const;

export type BarcodeField = (typeof barcodeFields)[number];

/** These fields are empty until a batch is picked. */
export const barcodeBatchFields: readonly BarcodeField[] = ['batch_no', 'model_no', 'mfg_date', 'exp_date'];

export interface BarcodeFieldContext {
  readonly companyName: string;
  readonly batchCfg: Pick<BatchSerialSettings, 'labels' | 'mfgFormat' | 'expiryFormat'>;
  readonly names: Readonly<Record<'company_name' | 'item_name' | 'sale_price' | 'discount', string>>;
  /** What a bill charges for one piece, with taxes and before discounts. If absent, the price is printed as stored. */
  readonly priceOf?: (item: BarcodeItem) => Decimal;
  /** The fields that are switched on in the settings. */
  readonly fields: readonly BarcodeField[];
  readonly item?: BarcodeItem | null;
  readonly batch?: BatchStock | null;
  readonly serial?: SerialStock | null;
}

/** Writes an amount without trailing zeros, because a label has no room for them: "49.5", "120". */
export const barcodeAmount = (amount: Decimal | null): string =>
  unsignedZero((amount ?? zero).toDecimalPlaces(2)).toFixed();

export function barcodeFieldValue(field: BarcodeField, context: BarcodeFieldContext): string {
  const { companyName, batchCfg, priceOf, item, batch, serial } = context;
  switch (field) {
    case 'company_name':
      return companyName;
    case 'item_name':
      return item?.name ?? '';
    case 'sale_price':
      return item ? barcodeAmount(priceOf?.(item) ?? item.salePrice) : '';
    case 'discount':
      return item ? `${barcodeAmount(item.discount)}${item.discountType === 'amount' ? '' : '%'}` : '';
    case 'mrp':
      return showMrp(batch?.mrp) || (item?.mrp?.gt(0) ? barcodeAmount(item.mrp) : '');
    case 'batch_no':
      return batch?.batchNo ?? '';
    case 'model_no':
      return batch?.modelNo ?? '';
    case 'mfg_date':
      return formatBatchDate(batch?.mfgDate, batchCfg.mfgFormat);
    case 'exp_date':
      return formatBatchDate(batch?.expDate, batchCfg.expiryFormat);
    case 'serial_no':
      return serial?.serialNo ?? '';
  }
}

export function barcodeFieldName(field: BarcodeField, { names, batchCfg }: BarcodeFieldContext): string {
  const { mrp, batchNo, modelNo, mfg, expiry, serial } = batchCfg.labels;
  const tracked = { mrp, batch_no: batchNo, model_no: modelNo, mfg_date: mfg, exp_date: expiry, serial_no: serial };
  return { ...names, ...tracked }[field];
}

/**
 * The text of a field on a label. Names are printed alone, other values with their caption, as in "MRP: 120". An item
 * without an MRP gets no text, rather than "MRP:" without an amount.
 */
export function barcodeFieldText(field: BarcodeField, context: BarcodeFieldContext): string {
  const value = barcodeFieldValue(field, context);
  if (field === 'mrp' && context.item && value === '') return '';
  return field === 'company_name' || field === 'item_name' ? value : `${barcodeFieldName(field, context)}: ${value}`;
}
