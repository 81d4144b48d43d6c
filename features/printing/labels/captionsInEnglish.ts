import type { PlainMessageId, T } from '@/core/messages/useT';
import { inEnglish } from '../model/printable';
import type { BarcodeField } from './barcodeFields';
import type { BarcodeRow } from './barcodeRows';

/** The captions of the fields on a label. The names of the company and the item are printed without a caption. */
export const barcodeCaptions = {
  sale_price: 'setting_barcode_field_sale_price',
  discount: 'setting_barcode_field_discount',
  mrp: 'setting_barcode_field_mrp',
  batch_no: 'setting_barcode_field_batch_no',
  model_no: 'setting_barcode_field_model_no',
  mfg_date: 'setting_barcode_field_mfg_date',
  exp_date: 'setting_barcode_field_exp_date',
  serial_no: 'setting_barcode_field_serial_no',
} as const satisfies Partial<Record<BarcodeField, PlainMessageId>>;

/**
 * Replaces Hindi captions on labels by English ones. A printer that takes TSPL commands has only English letters, and
 * would print question marks.
 */
export function captionsInEnglish(rows: readonly BarcodeRow[], t: T): BarcodeRow[] {
  const captions = Object.values(barcodeCaptions).map((id) => [`${t(id)}: `, `${inEnglish(id)}: `] as const);
  function toEnglish(text: string): string {
    const [ownCaption, englishCaption] = captions.find(([caption]) => text.startsWith(caption)) ?? ['', ''];
    return englishCaption + text.slice(ownCaption.length);
  }
  return rows.map((row) => ({ ...row, header: toEnglish(row.header), lines: row.lines.map(toEnglish) }));
}
