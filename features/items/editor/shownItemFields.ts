import type { PlainMessageId } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import { SettingsRegistry, type SettingValues } from '@/domain/settings/settingsRegistry';
import { canCreateKind, type ItemKind, type SellKind } from '../sellKind';
import { type ItemSection, itemFieldSection } from './itemFieldMeta';
import type { ItemForm } from './itemForm';
import type { ItemFormKey } from './validateItemForm';

interface Facts {
  readonly settings: SettingValues;
  readonly sellKind: SellKind;
  /** The item's kind as stored. Null for a new item. */
  readonly savedKind: ItemKind | null;
  /** Whether the user may see costs. */
  readonly cost: boolean;
  readonly customFields: boolean;
  /** Whether an error in this field has prevented a save. Such a field shows even if the settings hide it. */
  readonly wasRefused?: (key: ItemFormKey) => boolean;
}

/** Decides which fields of the item form show, by the company's settings and the user's rights. */
export function shownItemFields(form: Pick<ItemForm, 'kind' | 'trackStock'>, facts: Facts) {
  const { settings, sellKind, savedKind, cost, customFields, wasRefused = () => false } = facts;
  const on = (key: string) => SettingsRegistry.enabled(settings, key);
  const goods = form.kind === 'goods';
  const mrp = on('item_fields.mrp');
  const refused = (...keys: ItemFormKey[]) => keys.some(wasRefused);
  const saleFromMrp = mrp && on('item_fields.sale_price_from_mrp');
  const stockRefused = refused('openingQty', 'openingPrice', 'openingAsOf', 'minStock');
  const stockSection = goods && (on('item.stock_maintenance') || stockRefused);
  return {
    cost,
    purchasePrice: cost && goods,
    // A stored item of a kind that the company no longer sells can be changed to the other kind.
    kindToggle: sellKind === 'both' || (savedKind !== null && !canCreateKind(sellKind, savedKind)),
    hsn: on('tax.hsn_enabled') || refused('hsnSac'),
    unit: on('item.units') || refused('unitId', 'secondaryUnitId', 'conversionFactor'),
    category: on('item.category'),
    description: on('item.description'),
    image: on('item.image'),
    taxGroup: (on('tax.gst_enabled') && on('item.item_wise_tax')) || refused('gstRate', 'cessRate'),
    mrp: mrp || refused('mrp'),
    taxOnMrp: mrp && on('item_fields.tax_on_mrp'),
    /** Whether sale prices are calculated from the MRP. */
    saleFromMrp,
    mrpDiscounts: saleFromMrp || refused('mrpSaleDiscPct', 'mrpWholesaleDiscPct'),
    wholesale: on('item.wholesale_price') || refused('wholesalePrice', 'wholesaleMinQty'),
    stockSection,
    stockFields: stockSection && form.trackStock,
    location: goods && form.trackStock && on('item_fields.location'),
    customFields,
  };
}

export type ItemFormTab = Exclude<ItemSection, 'main'>;

const tabs: readonly { id: ItemFormTab; label: PlainMessageId; icon: IconName }[] = [
  { id: 'pricing', label: 'items_tabPricing', icon: 'wallet' },
  { id: 'stock', label: 'items_tabStock', icon: 'boxes' },
  { id: 'more', label: 'items_tabMore', icon: 'layers' },
];

/** The tabs of the form, with the number of errors in each. */
export const itemFormTabs = (stockSection: boolean, failed: readonly ItemFormKey[]) =>
  tabs
    .filter(({ id }) => id !== 'stock' || stockSection)
    .map((tab) => ({ ...tab, errors: failed.filter((key) => itemFieldSection(key) === tab.id).length }));

/**
 * The tab to open after a refused save: the one with the first error. None if the main section has an error, since it
 * is always visible.
 */
export function tabOfErrors(failed: readonly ItemFormKey[]): ItemFormTab | undefined {
  const sections = failed.map(itemFieldSection);
  return sections.includes('main')
    ? undefined
    : sections.find((section) => section !== 'main' && section !== undefined);
}
