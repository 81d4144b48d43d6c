import { mapItemListRow } from '@/data/items/item';
import { itemsByCodeQuery, itemsCountQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { BatchSerialRepository } from '@/data/stock/batchSerialRepository';
import { readQuery } from '@/data/store/readQuery';
import { shop } from '@/data/testing/company';
import { Gst } from '@/domain/gst/gst';
import { Decimal } from '@/domain/money/decimal';
import { editorChecks, editorFigures } from '@/features/documents/editor/model/editorFigures';
import { changeLines } from '@/features/documents/editor/reducer/lineCases';
import { listedLine } from '@/features/documents/editor/reducer/linePrices';
import { reduceEditor } from '@/features/documents/editor/reducer/reduceEditor';
import { blankLine } from '@/features/documents/editor/state/editorLine';
import { gstSides, taxModeOf } from '@/features/documents/editor/state/editorRules';
import { blankEditor, type EditorState } from '@/features/documents/editor/state/editorState';
import { withQuickLine } from '@/features/documents/editor/state/lineNumbers';
import { sameEditor } from '@/features/documents/editor/state/sameEditor';
import { computeTotals } from '@/features/documents/editor/totals/computeTotals';
import { toLineInput } from '@/features/documents/editor/totals/toDocumentInput';
import { lineTotalsByKey, lineViewsOf } from '@/features/documents/editor/view/useLineViews';
import { loyaltyRules } from '@/features/parties/loyalty/loyaltyRules';
import { saleSettingsOf } from '@/features/shared/documents/saleSettings';
import { serialGap } from '@/features/stock/tracking/missingSerials';
import { busy, openLargeCompany } from './largeCompany';
import { measure } from './measure';

const values = { 'sale.block_negative_stock': true };
const settings = saleSettingsOf({ settings: values, loaded: true, company: null, costView: true });
const context = {
  setup: { settings, loyaltyRules: loyaltyRules(values), units: [] },
  pointsBalance: 0n,
  advanceMinor: 0n,
  paymentLinkedMinor: 0n,
  linkedReturns: new Set<string>(),
  returnedGoods: [],
};
const firm = { ...settings, supplierState: '27' };

const lines = Array.from({ length: 200 }, (_, n) =>
  blankLine({
    itemId: `item-${n}`,
    name: `Item ${n}`,
    qty: `${(n % 7) + 1}`,
    unitPrice: `${10 + n}.${10 + (n % 90)}`,
    priceAuto: true,
    priceList: {
      retail: { price: `${10 + n}.${10 + (n % 90)}`, inclusive: n % 2 === 0 },
      wholesale: { price: `${9 + n}`, inclusive: false, minQty: '1000' },
      party: null,
      mrpOff: null,
      batchMrp: null,
    },
    discountEntry: 'pct',
    discountPct: `${n % 5}`,
    gstRate: `${[5, 12, 18, 28][n % 4]}`,
    taxCode: 'gst',
    purchasePrice: '8.00',
    mrp: '500',
    stockHint: '1000',
  }),
);
const atListPrices = (state: EditorState) =>
  changeLines(state, (line) => listedLine(line, { ...state, mode: taxModeOf(state, firm) }));
const blank = blankEditor({ docType: 'sale', branchId: '', today: busy.today, stateCode: '27' });
const baseline = atListPrices({ ...blank, lines });
const columns = {
  show: { itemCode: true, category: true, discOnMrp: true, profit: true },
  sold: true,
  itemDisplay: {},
};
let keys = 0;

/**
 * The computations of the editor after a key press, before the screen is drawn again. They should take at most 3 times
 * as long as computing only the taxes.
 */
function pressKey() {
  keys += 1;
  const state = atListPrices(reduceEditor(baseline, { type: 'setQty', key: `${lines[199]?.key}`, qty: `${keys}` }));
  const totals = computeTotals(withQuickLine(state), firm);
  const { errors } = editorChecks(
    editorFigures({ state, baseline: null, linksFollow: false, agreedAdvance: null, stored: null }, totals, context),
    context.setup,
  );
  const views = lineViewsOf(state, lineTotalsByKey(totals), errors, { taxed: true, chargesGst: true, ...columns });
  return [views, sameEditor(state, baseline), serialGap(state.lines, false)];
}

const bareDocument = {
  ...gstSides(baseline, firm),
  lines: lines.map((line) => toLineInput(line, false, false)),
  supplyType: baseline.supplyType,
  currency: 'INR',
  baseCurrency: 'INR',
  exchangeRate: new Decimal(1),
};
await measure('a key in a bill of 200 lines', pressKey, () => Gst.compute(bareDocument), { runs: 101, warmUp: 20 });

const db = await openLargeCompany();
const { companyId } = busy;
const itemId = busy.itemId.replace(/0000$/, '0100');
const { sku } = await db.get('SELECT sku FROM items WHERE id = ?', [itemId]);
const byCode = itemsByCodeQuery({ companyId, branchId: shop.godownId }, String(sku));
await measure(
  'a scanned code among 10,000 items, with its stock',
  () => readQuery(db, byCode, (rows) => rows.map(mapItemListRow)),
  () => db.getAll('SELECT * FROM items WHERE id = ?', [itemId]),
);

const { pricesWithTaxQuery, mapPricesWithTax, mapCount } = ItemRepository;
await measure(
  'whether 10,000 items are priced with tax, which each new bill waits for, beside their count',
  () => readQuery(db, pricesWithTaxQuery(companyId), mapPricesWithTax),
  () => readQuery(db, itemsCountQuery({ companyId }), mapCount),
);

await db.execute(
  `WITH RECURSIVE row(n) AS (SELECT 0 UNION ALL SELECT n + 1 FROM row WHERE n < 9999)
    INSERT INTO ps_data__item_serials (id, data)
    SELECT 'serial-' || n, json_object('company_id', ?, 'item_id', ?, 'serial_no', 'SN' || n) FROM row`,
  [companyId, shop.phone],
);
const { serialOwnersQuery, mapSerialOwners, serialLookupQuery, mapSerials } = BatchSerialRepository;
const scanned = Array.from({ length: 50 }, (_, n) => `SN${n * 199}`);
await measure(
  '50 serial numbers among 10,000, beside one',
  () => readQuery(db, serialOwnersQuery(companyId, scanned), mapSerialOwners),
  () => readQuery(db, serialLookupQuery(companyId, 'SN7'), mapSerials),
);
await db.close();
