import { Money } from '@/domain/money/money';
import { codeId } from '../messages/codeId';
import type { PlainMessageId, T } from '../messages/useT';
import { payloadNumber, payloadOf } from './payload';

/**
 * Texts for logged values that this module cannot translate itself, e.g. the codes of item kinds. `formatValue` returns
 * null for all other values.
 */
export interface ActivityLabels {
  formatValue(subject: string, field: string, value: unknown, t: T): string | null;
}

export interface ActivityChange {
  readonly field: string;
  readonly from: string;
  readonly to: string;
}

export interface ChangeOptions {
  readonly nameOf: (id: string) => string | null | undefined;
  readonly activityLabels?: readonly ActivityLabels[];
}

export const activityFieldLabels: Readonly<Record<string, PlainMessageId>> = {
  name: 'name',
  sale_price: 'salePrice',
  purchase_price: 'purchasePrice',
  mrp: 'mrp',
  hsn_sac: 'itemHsn',
  sku: 'itemCode',
  unit_id: 'itemUnit',
  category_id: 'itemCategory',
  tax_group_id: 'taxGroup',
  wholesale_price: 'wholesalePrice',
  wholesale_min_qty: 'wholesaleMinQty',
  min_stock: 'minStock',
  description: 'itemDescription',
  location: 'location',
  track_stock: 'trackStock',
  tax_on_mrp: 'taxOnMrp',
  gstin: 'gstin',
  email: 'email',
  state_code: 'state',
  kind: 'items_kind',
  opening_qty: 'openingQty',
  label: 'cf_label',
  amount_minor: 'xfer_amount',
  transfer_date: 'xfer_date',
  from_bank_account_id: 'xfer_from',
  to_bank_account_id: 'xfer_to',
};

const rupeeFields = new Set(['sale_price', 'purchase_price', 'mrp', 'wholesale_price', 'opening_price']);

const uuid = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;

/** Longer values are cut: the old and the new value should fit into one or two lines. */
const VALUE_MAX = 60;

export const loggedAmount = (minor: unknown): string =>
  new Money(BigInt(Math.trunc(payloadNumber(minor))), 'INR').format({ symbol: '₹' });

export function valueText(value: unknown, t: T, nameOf: ChangeOptions['nameOf']): string {
  if (value === null || value === undefined || value === '') return t('activity_blank');
  if (typeof value === 'boolean') return t(value ? 'activity_yes' : 'activity_no');
  if (typeof value === 'number') return String(value);
  if (typeof value !== 'string') return t('activity_changed');
  if (uuid.test(value)) return nameOf(value) || t('activity_changed');
  return value.length > VALUE_MAX ? `${value.slice(0, VALUE_MAX - 3)}…` : value;
}

function fieldLabel(field: string, t: T): string {
  const known = Object.hasOwn(activityFieldLabels, field) && activityFieldLabels[field];
  if (known) return t(known);
  const id = codeId('activityField', field);
  const text = t(id);
  if (text !== id) return text;
  const words = field
    .replace(/_id$/, '')
    .replace(/_minor$/, '')
    .replaceAll('_', ' ');
  return words.charAt(0).toUpperCase() + words.slice(1);
}

/** The changed fields of a log entry, each with its old and new value. */
export function describeChanges(subject: string, changes: unknown, t: T, options: ChangeOptions): ActivityChange[] {
  function formatted(field: string, value: unknown): string {
    if (field.endsWith('_minor') && typeof value === 'number') return loggedAmount(value);
    for (const labels of options.activityLabels ?? []) {
      const text = labels.formatValue(subject, field, value, t);
      if (typeof text === 'string') return text;
    }
    const isFigure = typeof value === 'number' || (typeof value === 'string' && value !== '');
    return (isFigure && rupeeFields.has(field) ? '₹' : '') + valueText(value, t, options.nameOf);
  }
  return Object.entries(payloadOf(changes)).map(([field, change]) => {
    const { from, to } = payloadOf(change);
    return { field: fieldLabel(field, t), from: formatted(field, from), to: formatted(field, to) };
  });
}
