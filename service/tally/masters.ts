import { type MasterType, tallyKey } from './requests';
import type { TallyGoods, TallyLedger, TallySale } from './storedSale';
import { element, type Xml } from './xml';

/**
 * A ledger, unit or stock item that a voucher needs in Tally. It is created without an opening balance, which users
 * enter in Tally itself.
 */
export interface Master {
  readonly type: MasterType;
  readonly name: string;
  readonly record: Xml;
}

const master = (type: MasterType, name: string, fields: readonly (Xml | false)[]): Master => ({
  type,
  name,
  record: element(type.toUpperCase(), [element('NAME', name), fields], { NAME: name, ACTION: 'Create' }),
});

const ledger = ({ name, parent, gstin = '' }: TallyLedger) =>
  master('Ledger', name, [element('PARENT', parent), gstin !== '' && element('PARTYGSTIN', gstin)]);

function units(goods: readonly TallyGoods[]): Master[] {
  const counted = goods.filter(({ unit }) => unit !== '');
  return counted.map(({ unit, unitDecimals }) => {
    // A unit also needs the decimals of the quantities in it: six pieces of a box of twelve are 0.5 boxes, even if the
    // unit "box" has no decimals.
    const places = counted
      .filter((line) => line.unit === unit)
      .flatMap(({ qty, freeQty }) => [qty.decimalPlaces(), freeQty.decimalPlaces()]);
    const decimals = String(Math.max(unitDecimals, ...places));
    return master('Unit', unit, [element('ISSIMPLEUNIT', 'Yes'), element('DECIMALPLACES', decimals)]);
  });
}

const stockItem = ({ name, unit }: TallyGoods) =>
  master('StockItem', name, [unit !== '' && element('BASEUNITS', unit)]);

/** All masters that a sale needs, each once. Units come before the stock items that use them. */
export function mastersOf(sale: TallySale, withItems: boolean): Master[] {
  const goods = withItems ? sale.goods : [];
  const ledgers = [sale.party, sale.sales, ...sale.entries.map((entry) => entry.ledger)];
  const named = new Map<string, Master>();
  for (const each of [...ledgers.map(ledger), ...units(goods), ...goods.map(stockItem)]) {
    const key = `${each.type} ${tallyKey(each.name)}`;
    if (!named.has(key)) named.set(key, each);
  }
  return [...named.values()];
}
