import type { T } from '@/core/messages/useT';
import type { ReportDef } from '@/domain/reports/reportDef';
import { plainText } from '../../shared/values/plainText';
import { catalogueLabel } from '../model/reportDefs';

/** Further words by which the search finds a report. They are never shown, and work in every language of the app. */
const synonyms: Readonly<Record<string, string>> = {
  party_statement: 'ledger khata statement',
  day_book: 'daybook daily cash book',
  sale: 'sales invoice register',
  month_totals: 'monthly monthwise sale purchase',
  purchase: 'purchase bills register',
  sale_aging: 'ageing outstanding receivable due',
  purchase_aging: 'ageing outstanding payable due',
  all_transactions: 'all transactions',
  cash_flow: 'cashflow cash in hand',
  payments: 'payment in out receipts',
  discount: 'discount',
  all_parties: 'party list balances outstanding',
  party_totals: 'sale purchase by party partywise',
  group_totals: 'sale purchase by party group',
  party_items: 'party report by item',
  loyalty: 'loyalty points',
  stock_summary: 'stock summary inventory',
  low_stock: 'low stock reorder',
  stock_detail: 'stock detail movement',
  item_detail: 'item detail',
  category_totals: 'sale purchase by item category',
  stock_by_category: 'stock by category',
  item_discount: 'item wise discount',
  trial_balance: 'trial balance tb',
  bill_profit: 'bill wise profit billwise margin',
  party_profit: 'party wise profit loss partywise p&l margin',
  item_profit: 'item wise profit loss itemwise p&l margin',
  category_profit: 'category wise profit loss p&l margin',
  profit_loss: 'profit and loss p&l pnl p & l income statement',
  balance_sheet: 'balance sheet bs assets liabilities capital',
  item_by_party: 'item report by party itemwise partywise',
  order_list: 'sale order purchase order orders',
  order_items: 'order item items',
  item_batch: 'batch expiry exp mfg mrp model size medicine',
  item_serial: 'serial number imei serial no',
};

export function searchReports(defs: readonly ReportDef[], query: string, t: T): readonly ReportDef[] {
  const wanted = plainText(query);
  if (!wanted) return defs;
  return defs.filter(({ id, title, description }) =>
    plainText(`${t(catalogueLabel(title))} ${t(catalogueLabel(description))} ${synonyms[id] ?? ''}`).includes(wanted),
  );
}
