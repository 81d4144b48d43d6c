import { SettingsRegistry, type SettingValues } from '@/domain/settings/settingsRegistry';
import { type CustomLabelSize, MIN_LABEL_MM, parseCustomSizes, readCustomSize } from '@/printing/labels/customSizes';
import { type LabelPrinterKind, type LabelSize, resolveLabelSize } from '@/printing/labels/labelSizes';
import { type BarcodeField, barcodeFields } from './barcodeFields';

/** The setting that switches each field on, in the order of the settings page. */
export const barcodeFieldSetting: Readonly<Record<BarcodeField, string>> = {
  sale_price: 'barcode.field_sale_price',
  company_name: 'barcode.field_company_name',
  item_name: 'barcode.field_item_name',
  discount: 'barcode.field_discount',
  mrp: 'barcode.field_mrp',
  batch_no: 'barcode.field_batch_no',
  model_no: 'barcode.field_model_no',
  mfg_date: 'barcode.field_mfg_date',
  exp_date: 'barcode.field_exp_date',
  serial_no: 'barcode.field_serial_no',
};

/** The setting that switches a field on for the company's items. */
const itemFieldSetting: Partial<Record<BarcodeField, string>> = {
  mrp: 'item_fields.mrp',
  batch_no: 'item_fields.batch',
  model_no: 'item_fields.model_no',
  mfg_date: 'item_fields.mfg_date',
  exp_date: 'item_fields.expiry_date',
  serial_no: 'item_fields.serial',
};

/** The fields that the company uses. MRP, for example, is not offered while MRPs are switched off. */
export const usedBarcodeFields = (values: SettingValues): BarcodeField[] =>
  (Object.keys(barcodeFieldSetting) as BarcodeField[]).filter((field) => {
    const setting = itemFieldSetting[field];
    return !setting || SettingsRegistry.enabled(values, setting);
  });

export interface BarcodeSettings {
  readonly printer: LabelPrinterKind;
  /** The size as stored. It may be for the other kind of printer, but `size` always fits `printer`. */
  readonly sizeId: string;
  readonly customSizes: readonly CustomLabelSize[];
  readonly size: LabelSize;
  readonly fields: readonly BarcodeField[];
}

export function barcodeSettings(values: SettingValues): BarcodeSettings {
  const text = (name: string) => SettingsRegistry.stringValue(values, `barcode.${name}`);
  const printer = text('printer') === 'regular' ? 'regular' : 'label';
  const [sizeId, customSizes] = [text('size'), parseCustomSizes(text('custom_sizes'))];
  const fields = barcodeFields.filter((field) => SettingsRegistry.enabled(values, barcodeFieldSetting[field]));
  return { printer, sizeId, customSizes, size: resolveLabelSize(printer, sizeId, customSizes), fields };
}

/** A custom label size, as typed. */
export type CustomSizeDraft = Readonly<Record<'name' | 'perRow' | 'widthMm' | 'heightMm' | 'gapMm', string>>;

const typedMm = (text: string) => (/^\d{1,3}(\.\d{0,2})?$/.test(text.trim()) ? Number(text) : null);

/** Whether a typed length is refused. A blank one is not typed yet. */
export const isBadMm = (text: string): boolean => text.trim() !== '' && typedMm(text) === null;

/** Returns null until both sides are valid and large enough to draw a label. */
export function draftLabelSides(draft: CustomSizeDraft): Pick<LabelSize, 'widthMm' | 'heightMm'> | null {
  const [widthMm, heightMm] = [typedMm(draft.widthMm) ?? 0, typedMm(draft.heightMm) ?? 0];
  return Math.min(widthMm, heightMm) >= MIN_LABEL_MM ? { widthMm, heightMm } : null;
}

export function addBarcodeCustomSize(
  current: readonly CustomLabelSize[],
  draft: CustomSizeDraft,
  id: string,
): { json: string; size: CustomLabelSize } | { error: 'barcode_errCustomSize' } {
  const [name, perRow, gap] = [draft.name.trim(), Number(draft.perRow), typedMm(draft.gapMm.trim() || '0')];
  const size = readCustomSize({ id, name, perRow, ...draftLabelSides(draft), gapMm: perRow > 1 ? gap : 0 });
  if (!size || !name || !Number.isInteger(perRow) || gap === null) return { error: 'barcode_errCustomSize' };
  return { json: JSON.stringify([...current, size]), size };
}
