import type { TaxChoice } from '@/data/company/taxChoices';
import type { Item } from '@/data/items/item';
import { Gst } from '@/domain/gst/gst';
import type { GstRegistration } from '@/domain/gst/gstTerms';
import { Decimal, toDecimal, zero } from '@/domain/money/decimal';
import { lineAmountWithTax } from '../../shared/documents/documentTotals';
import { taxOfItem } from '../../shared/documents/lineTax';
import { readAmount } from '../../shared/values/parseAmount';

/** The fields of an item that decide what one piece costs. */
export type PricedItem = Pick<
  Item,
  'salePrice' | 'priceInclusive' | 'taxGroupId' | 'taxRateId' | 'gstRate' | 'cessRate'
>;

const one = new Decimal(1);

/**
 * What a bill charges for one piece before any discount: the sale price with all taxes. A firm that charges no GST, e.g.
 * under the composition scheme, asks the price as it is stored.
 */
export function labelPrice(item: PricedItem, registration: GstRegistration, taxChoices: readonly TaxChoice[]): Decimal {
  const { taxCode, components, ...tax } = taxOfItem(item, taxChoices, true);
  const inclusive = item.priceInclusive;
  const { lines } = Gst.compute({
    lines: [
      {
        qty: one,
        unitPrice: item.salePrice ?? zero,
        inclusive,
        taxCode,
        components,
        gstRate: toDecimal(tax.gstRate),
        cessRate: readAmount(tax.cessRate),
      },
    ],
    registration,
    supplyType: 'regular',
    supplierState: 'home',
    placeOfSupply: 'home',
    currency: '',
    baseCurrency: '',
    exchangeRate: one,
  });
  const [line] = lines;
  return line ? lineAmountWithTax({ ...line, inclusive, taxCode }) : zero;
}
