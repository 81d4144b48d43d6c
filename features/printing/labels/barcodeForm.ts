import type { BatchStock, SerialStock } from '@/data/stock/batchSerialRepository';
import type { LabelContent } from '@/printing/labels/layoutLabel';
import {
  type BarcodeField,
  type BarcodeFieldContext,
  barcodeBatchFields,
  barcodeFields,
  barcodeFieldText,
} from './barcodeFields';
import type { BarcodeItem } from './barcodeItem';

/** The number of texts on a label: a header and four lines. */
export const BARCODE_SLOTS = 5;

export interface BarcodeSlot {
  /** Null for free text. */
  readonly field: BarcodeField | null;
  readonly text: string;
}

/** The field of each slot. */
export type BarcodeLines = readonly BarcodeSlot['field'][];

export const defaultBarcodeLines: BarcodeLines = ['company_name', 'item_name', 'sale_price', null, null];

/** The values of the form that designs the label of one item. */
export interface BarcodeForm {
  readonly item: BarcodeItem | null;
  readonly code: string;
  /** Whether the item has a code already. */
  readonly codeLocked: boolean;
  /** The number of labels to print, as typed. */
  readonly labels: string;
  readonly batch: BatchStock | null;
  readonly serial: SerialStock | null;
  readonly slots: readonly BarcodeSlot[];
}

export type BarcodeFormAction =
  | { readonly type: 'pickItem'; readonly item: BarcodeItem | null }
  | { readonly type: 'code'; readonly code: string; readonly lock?: boolean }
  | { readonly type: 'labels'; readonly labels: string }
  | { readonly type: 'field'; readonly slot: number; readonly field: BarcodeField | null }
  | { readonly type: 'text'; readonly slot: number; readonly text: string }
  | { readonly type: 'batch'; readonly batch: BatchStock | null }
  | { readonly type: 'serial'; readonly serial: SerialStock | null }
  | { readonly type: 'clear' | 'fields' };

export function blankBarcodeForm(lines = defaultBarcodeLines): BarcodeForm {
  const slots = Array.from({ length: BARCODE_SLOTS }, (_, slot) => ({ field: lines[slot] ?? null, text: '' }));
  return { item: null, code: '', codeLocked: false, labels: '', batch: null, serial: null, slots };
}

export const barcodeLastLinesOf = ({ slots }: BarcodeForm): BarcodeLines => slots.map(({ field }) => field);

export function parseBarcodeLastLines(stored: unknown): BarcodeLines {
  if (!Array.isArray(stored)) return defaultBarcodeLines;
  return defaultBarcodeLines.map((_, slot) => barcodeFields.find((field) => field === stored[slot]) ?? null);
}

/**
 * Fills each slot with the current value of its field. Free text stays as it is. If a field was switched off, its slot
 * becomes empty.
 */
function refreshed(form: BarcodeForm, context: BarcodeFieldContext): BarcodeForm {
  const { item, batch, serial } = form;
  const slots = form.slots.map(({ field, text }) => {
    if (field === null) return { field, text };
    if (!context.fields.includes(field)) return { field: null, text: '' };
    return { field, text: item ? barcodeFieldText(field, { ...context, item, batch, serial }) : '' };
  });
  return { ...form, slots };
}

const withSlot = (form: BarcodeForm, at: number, changed: BarcodeSlot): BarcodeForm => ({
  ...form,
  slots: form.slots.map((slot, index) => (index === at ? changed : slot)),
});

export function reduceBarcodeForm(
  form: BarcodeForm,
  action: BarcodeFormAction,
  context: BarcodeFieldContext,
): BarcodeForm {
  if ('slot' in action && !form.slots[action.slot]) return form;
  switch (action.type) {
    case 'pickItem': {
      const code = action.item?.code.trim() ?? '';
      const picked = { item: action.item, code, codeLocked: code !== '', batch: null, serial: null };
      return refreshed({ ...form, ...picked }, context);
    }
    case 'code':
      return { ...form, code: action.code, codeLocked: action.lock ?? form.codeLocked };
    case 'labels':
      return { ...form, labels: action.labels };
    case 'field':
      return refreshed(withSlot(form, action.slot, { field: action.field, text: '' }), context);
    case 'text':
      return withSlot(form, action.slot, { field: null, text: action.text });
    case 'batch':
      return refreshed({ ...form, batch: action.batch }, context);
    case 'serial':
      return refreshed({ ...form, serial: action.serial }, context);
    case 'clear':
      return blankBarcodeForm(barcodeLastLinesOf(form));
    case 'fields':
      return refreshed(form, context);
  }
}

export type BarcodePick = 'batch' | 'serial';

/**
 * Returns what the user must pick before the field has a value: a batch or a serial number. Null if nothing is missing.
 */
export function pickForField({ item, batch, serial }: BarcodeForm, field: BarcodeField | null): BarcodePick | null {
  if (field && barcodeBatchFields.includes(field) && item?.trackBatch && !batch) return 'batch';
  return field === 'serial_no' && item?.trackSerial && !serial ? 'serial' : null;
}

export function barcodePendingPick(form: BarcodeForm): BarcodePick | null {
  const neededPicks = form.slots.map(({ field }) => pickForField(form, field));
  return (['batch', 'serial'] as const).find((pick) => neededPicks.includes(pick)) ?? null;
}

export function barcodeFormLabel({ code, slots }: BarcodeForm): LabelContent {
  const [header = '', ...lines] = slots.map(({ text }) => text);
  return { header, code: code.trim(), lines };
}
