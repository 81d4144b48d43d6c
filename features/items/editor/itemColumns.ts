import { changedColumns } from '@/core/forms/changedColumns';
import type { Item } from '@/data/items/item';
import type { ItemSaveInput } from '@/data/items/itemSave';
import { flag } from '@/data/store/fieldColumns';
import type { ColumnRecord } from '@/data/store/sql';
import { type CustomFieldRule, customValuesToStore } from '../../shared/customFields/customValues';
import { nonZero, readAmount } from '../../shared/values/parseAmount';
import { conversionOf, type ItemForm, itemToForm, keepsStock } from './itemForm';

const sameList = (some: readonly string[], others: readonly string[]) => some.join() === others.join();

const orNull = (text: string) => nonZero(readAmount(text))?.toFixed() ?? null;
const orZero = (text: string) => orNull(text) ?? '0';

/**
 * The columns of the item's row, except for the opening stock. The opening stock is written together with its stock
 * movement, so that both always agree.
 */
export function formToFields(form: ItemForm, isNew: boolean): ColumnRecord {
  const goods = form.kind === 'goods';
  const stock = keepsStock(form);
  const conversion = conversionOf(form);
  return {
    kind: form.kind,
    name: form.name.trim(),
    sku: form.sku.trim(),
    hsn_sac: form.hsnSac.trim(),
    description: form.description.trim(),
    unit_id: form.unitId,
    secondary_unit_id: conversion?.secondaryUnitId ?? null,
    conversion_factor: conversion?.factor.toFixed() ?? null,
    category_id: form.categoryIds[0] ?? null,
    tax_group_id: form.taxIsRate ? null : form.taxGroupId,
    tax_rate_id: form.taxIsRate ? form.taxGroupId : null,
    gst_rate: orZero(form.gstRate),
    cess_rate: orZero(form.cessRate),
    sale_price: orZero(form.salePrice),
    price_inclusive: flag(form.salePriceInclusive),
    sale_discount: orZero(form.saleDiscount),
    sale_discount_type: form.saleDiscountType,
    purchase_price: goods ? orZero(form.purchasePrice) : '0',
    purchase_price_inclusive: flag(goods && form.purchaseInclusive),
    mrp: orNull(form.mrp),
    mrp_sale_disc_pct: orNull(form.mrpSaleDiscPct),
    mrp_wholesale_disc_pct: orNull(form.mrpWholesaleDiscPct),
    wholesale_price: orNull(form.wholesalePrice),
    wholesale_min_qty: orNull(form.wholesaleMinQty),
    tax_on_mrp: flag(form.taxOnMrp),
    wholesale_price_inclusive: flag(form.wholesaleInclusive),
    track_stock: flag(stock),
    min_stock: stock ? orZero(form.minStock) : '0',
    location: stock ? form.location.trim() : '',
    track_batch: flag(stock && form.tracking === 'batch'),
    track_serial: flag(stock && form.tracking === 'serial'),
    ...(isNew && { is_active: 1 }),
  };
}

/**
 * Columns that are saved together if one of them changed. Otherwise a price from this device could be combined with
 * another device's "includes tax".
 */
const columnGroups = [
  ['sale_price', 'price_inclusive'],
  ['purchase_price', 'purchase_price_inclusive'],
  ['wholesale_price', 'wholesale_price_inclusive', 'wholesale_min_qty'],
  ['sale_discount', 'sale_discount_type'],
  ['unit_id', 'secondary_unit_id', 'conversion_factor'],
  ['tax_group_id', 'tax_rate_id', 'gst_rate', 'cess_rate'],
  ['kind', 'track_stock', 'track_batch', 'track_serial'],
];

/**
 * The changes that a save writes. `filled` is the form as it was loaded or last saved. If it is null, the item is new
 * and all values are written.
 */
export function itemChanges(
  filled: ItemForm | null,
  typed: ItemForm,
  defs: readonly CustomFieldRule[],
): Pick<ItemSaveInput, 'fields' | 'customFields' | 'categoryIds' | 'categories'> {
  const [fields, customFields] = [formToFields(typed, !filled), formCustomValues(typed, defs)];
  if (!filled) return { fields, customFields, categoryIds: typed.categoryIds };
  const { category_id: _, ...changes } = changedColumns(formToFields(filled, false), fields, columnGroups);
  const categories = { filled: filled.categoryIds, typed: typed.categoryIds };
  return {
    fields: changes,
    customFields: changedColumns(formCustomValues(filled, defs), customFields),
    categories: sameList(categories.filled, categories.typed) ? null : categories,
  };
}

export const formCustomValues = (form: ItemForm, defs: readonly CustomFieldRule[]) =>
  customValuesToStore(form.custom, defs);

/**
 * The columns of a copied item. The item code is left out because it must be unique, and the opening stock because the
 * copy has none.
 */
export const duplicateFields = (item: Item, suffix: string): ColumnRecord =>
  formToFields({ ...itemToForm(item), sku: '', name: `${item.name} ${suffix}` }, true);
