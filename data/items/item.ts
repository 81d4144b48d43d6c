/*
 * Turns database rows into typed items, without running queries itself. `mapItem` reads an item's
 * own columns, and `mapItemListRow` extends its result with the picture, unit, category and stock
 * that the query must supply in the same row. The reader chosen for a column has to fit the
 * field's type: `text` where the field is a plain string, `str` and `dec` where it may be null,
 * `bool` for flags.
 */
import type { Decimal } from '@/domain/money/decimal';
import { mapMeta, type RowMeta } from '../store/clock';
import type { Row } from '../store/database';
import { bool, dec, int, realDec, str, text } from '../store/rowReaders';

/** An item or service of the company. */
export interface Item extends RowMeta {
  /** "goods" or "service". */
  readonly kind: string;
  readonly name: string;
  /** The item code that users see, e.g. "ITM0012". */
  readonly sku: string | null;
  readonly hsnSac: string | null;
  readonly description: string | null;
  /**
   * The base unit. `itemCountsQuery` groups by this column and leaves out items where it is null.
   */
  readonly unitId: string | null;
  readonly secondaryUnitId: string | null;
  /** Secondary units in one base unit, e.g. 12 pieces in a box. */
  readonly conversionFactor: Decimal | null;
  /**
   * Only the main category. The full set is in `item_categories`, and `editCategories` updates
   * both in step, so a write to this column alone would leave the links behind.
   */
  readonly categoryId: string | null;
  readonly taxGroupId: string | null;
  readonly taxRateId: string | null;
  readonly gstRate: Decimal | null;
  readonly cessRate: Decimal | null;
  readonly salePrice: Decimal | null;
  readonly priceInclusive: boolean;
  readonly saleDiscount: Decimal | null;
  readonly saleDiscountType: string | null;
  readonly wholesalePrice: Decimal | null;
  readonly wholesalePriceInclusive: boolean;
  readonly wholesaleMinQty: Decimal | null;
  readonly purchasePrice: Decimal | null;
  readonly purchasePriceInclusive: boolean;
  readonly mrp: Decimal | null;
  readonly taxOnMrp: boolean;
  readonly mrpSaleDiscPct: Decimal | null;
  readonly mrpWholesaleDiscPct: Decimal | null;
  readonly trackStock: boolean;
  readonly minStock: Decimal | null;
  readonly location: string | null;
  /**
   * `mapItem` takes this from the item's own column, `mapItemListRow` from another one.
   */
  readonly imageThumb: string | null;
  readonly trackBatch: boolean;
  readonly trackSerial: boolean;
  readonly isActive: boolean;
  readonly openingQty: Decimal | null;
  readonly openingPrice: Decimal | null;
  /** YYYY-MM-DD. */
  readonly openingAsOf: string | null;
}

/**
 * An item with its stock and the names that lists show. In item lists, `imageThumb` is the thumbnail of its main
 * picture.
 */
export interface ItemListRow extends Item {
  /** Code of the base unit. `unitDecimals` belongs to the same unit. */
  readonly unitCode: string | null;
  readonly unitDecimals: number | null;
  readonly categoryName: string | null;
  /**
   * Never null in the type, unlike the other quantities, and read with `realDec` instead of `dec`.
   */
  readonly stock: Decimal;
}

/**
 * Expects a row with all columns of an item. A new field needs its column here as well as its
 * entry in the interface.
 */
export function mapItem(row: Row): Item {
  return {
    ...mapMeta(row),
    kind: text(row, 'kind'),
    name: text(row, 'name'),
    sku: str(row, 'sku'),
    hsnSac: str(row, 'hsn_sac'),
    description: str(row, 'description'),
    unitId: str(row, 'unit_id'),
    secondaryUnitId: str(row, 'secondary_unit_id'),
    conversionFactor: dec(row, 'conversion_factor'),
    categoryId: str(row, 'category_id'),
    taxGroupId: str(row, 'tax_group_id'),
    taxRateId: str(row, 'tax_rate_id'),
    gstRate: dec(row, 'gst_rate'),
    cessRate: dec(row, 'cess_rate'),
    salePrice: dec(row, 'sale_price'),
    priceInclusive: bool(row, 'price_inclusive'),
    saleDiscount: dec(row, 'sale_discount'),
    saleDiscountType: str(row, 'sale_discount_type'),
    wholesalePrice: dec(row, 'wholesale_price'),
    wholesalePriceInclusive: bool(row, 'wholesale_price_inclusive'),
    wholesaleMinQty: dec(row, 'wholesale_min_qty'),
    purchasePrice: dec(row, 'purchase_price'),
    purchasePriceInclusive: bool(row, 'purchase_price_inclusive'),
    mrp: dec(row, 'mrp'),
    taxOnMrp: bool(row, 'tax_on_mrp'),
    mrpSaleDiscPct: dec(row, 'mrp_sale_disc_pct'),
    mrpWholesaleDiscPct: dec(row, 'mrp_wholesale_disc_pct'),
    trackStock: bool(row, 'track_stock'),
    minStock: dec(row, 'min_stock'),
    location: str(row, 'location'),
    imageThumb: str(row, 'image_thumb'),
    trackBatch: bool(row, 'track_batch'),
    trackSerial: bool(row, 'track_serial'),
    isActive: bool(row, 'is_active'),
    openingQty: dec(row, 'opening_qty'),
    openingPrice: dec(row, 'opening_price'),
    openingAsOf: str(row, 'opening_as_of'),
  };
}

/**
 * Needs `primary_thumb`, `unit_code`, `unit_decimals`, `category_name` and `stock` in the row
 * besides the item's columns.
 */
export function mapItemListRow(row: Row): ItemListRow {
  // The spread has to come first: `imageThumb` below it then replaces the value that `mapItem`
  // read from `image_thumb`. An empty thumbnail becomes null, so lists have one form for "no
  // picture".
  return {
    ...mapItem(row),
    imageThumb: str(row, 'primary_thumb') || null,
    unitCode: str(row, 'unit_code'),
    unitDecimals: int(row, 'unit_decimals'),
    categoryName: str(row, 'category_name'),
    stock: realDec(row, 'stock'),
  };
}
