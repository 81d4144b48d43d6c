import type { PlainMessageId } from '@/core/messages/useT';
import type { ItemFormKey } from './validateItemForm';

export type ItemSection = 'main' | 'pricing' | 'stock' | 'more';

const inSection = (section: ItemSection) => (label: PlainMessageId, help: PlainMessageId, topic: string) => ({
  section,
  label,
  help,
  topic,
});

const main = inSection('main');
const pricing = inSection('pricing');
const stock = inSection('stock');
const tax = pricing('taxGroup', 'helpItem_taxGroup', 'tax_group');
const discount = pricing('items_saleDiscount', 'helpItem_saleDiscount', 'sale_discount');

/** Prefix of the keys of the service's help texts for item fields. The field's topic follows it. */
export const ITEM_HELP_PREFIX = 'help.item_field.';

/** The section, label and help of the fields in the item form. */
export const itemFieldMeta = {
  kind: main('items_kind', 'helpItem_kind', 'kind'),
  name: main('itemName', 'helpItem_name', 'name'),
  sku: main('itemCode', 'helpItem_code', 'code'),
  hsnSac: main('itemHsn', 'helpItem_hsn', 'hsn'),
  description: main('itemDescription', 'helpItem_description', 'description'),
  unitId: main('itemUnit', 'helpItem_unit', 'unit'),
  secondaryUnitId: main('items_secondaryUnit', 'helpItem_secondaryUnit', 'unit'),
  conversionFactor: main('items_conversionRate', 'helpItem_conversionRate', 'unit'),
  categoryIds: main('itemCategory', 'helpItem_category', 'category'),
  taxGroupId: tax,
  taxIsRate: tax,
  gstRate: tax,
  cessRate: tax,
  salePrice: pricing('salePrice', 'helpItem_salePrice', 'sale_price'),
  salePriceInclusive: pricing('items_withTax', 'helpItem_salePrice', 'sale_price'),
  saleDiscount: discount,
  saleDiscountType: discount,
  purchasePrice: pricing('purchasePrice', 'helpItem_purchasePrice', 'purchase_price'),
  purchaseInclusive: pricing('items_withTax', 'helpItem_purchasePrice', 'purchase_price'),
  mrp: pricing('mrp', 'helpItem_mrp', 'mrp'),
  taxOnMrp: pricing('taxOnMrp', 'helpItem_taxOnMrp', 'tax_on_mrp'),
  mrpSaleDiscPct: pricing('items_mrpSaleDiscPct', 'helpItem_mrpSaleDiscPct', 'mrp_sale_disc_pct'),
  mrpWholesaleDiscPct: pricing('items_mrpWholesaleDiscPct', 'helpItem_mrpWholesaleDiscPct', 'mrp_wholesale_disc_pct'),
  wholesalePrice: pricing('wholesalePrice', 'helpItem_wholesalePrice', 'wholesale_price'),
  wholesaleInclusive: pricing('items_withTax', 'helpItem_wholesalePrice', 'wholesale_price'),
  wholesaleMinQty: pricing('wholesaleMinQty', 'helpItem_wholesaleMinQty', 'wholesale_min_qty'),
  trackStock: stock('trackStock', 'helpItem_trackStock', 'track_stock'),
  minStock: stock('minStock', 'helpItem_minStock', 'min_stock'),
  openingQty: stock('openingQty', 'helpItem_openingQty', 'opening_qty'),
  openingPrice: stock('openingPrice', 'helpItem_openingPrice', 'opening_price'),
  openingAsOf: stock('openingAsOf', 'helpItem_openingAsOf', 'opening_as_of'),
  location: stock('location', 'helpItem_location', 'location'),
} as const;

/** Fields with an entry in `itemFieldMeta`. */
export type ItemField = keyof typeof itemFieldMeta;

const isLabelled = (key: string): key is ItemField => Object.hasOwn(itemFieldMeta, key);

export function itemFieldSection(key: ItemFormKey): ItemSection | undefined {
  if (key.startsWith('custom:')) return 'more';
  return isLabelled(key) ? itemFieldMeta[key].section : undefined;
}
