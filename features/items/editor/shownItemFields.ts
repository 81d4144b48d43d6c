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
  /** Null for a new item. */
  readonly savedKind: ItemKind | null;
  /** The user may see what things cost. */
  readonly cost: boolean;
  readonly customFields: boolean;
  /** The field has held a save back: it shows, whatever is switched off, or the item could not be saved again. */
  readonly wasRefused?: (key: ItemFormKey) => boolean;
}

/** Which fields of the item form a company and its user see. */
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
    // An item of a kind that the company no longer sells can still be moved to the other.
    kindToggle: sellKind === 'both' || (savedKind !== null && !canCreateKind(sellKind, savedKind)),
    hsn: on('tax.hsn_enabled') || refused('hsnSac'),
    unit: on('item.units') || refused('unitId', 'secondaryUnitId', 'conversionFactor'),
    category: on('item.category'),
    description: on('item.description'),
    image: on('item.image'),
    taxGroup: (on('tax.gst_enabled') && on('item.item_wise_tax')) || refused('gstRate', 'cessRate'),
    mrp: mrp || refused('mrp'),
    taxOnMrp: mrp && on('item_fields.tax_on_mrp'),
    /** The company works its prices out from the MRP. */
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

/** The tabs of a wide shell, each with the number of its errors. */
export const itemFormTabs = (stockSection: boolean, failed: readonly ItemFormKey[]) =>
  tabs
    .filter(({ id }) => id !== 'stock' || stockSection)
    .map((tab) => ({ ...tab, errors: failed.filter((key) => itemFieldSection(key) === tab.id).length }));

/** The tab that a refused save turns to; none while the main section, which is always in view, has an error. */
export function tabOfErrors(failed: readonly ItemFormKey[]): ItemFormTab | undefined {
  const sections = failed.map(itemFieldSection);
  return sections.includes('main')
    ? undefined
    : sections.find((section) => section !== 'main' && section !== undefined);
}
