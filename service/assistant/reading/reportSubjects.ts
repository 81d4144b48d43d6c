import type { Period } from './lexicon';
import type { Topic } from './wordTable';

/** The report that some words mean together, and what they say of it besides. */
export interface ReportSubject {
  readonly when: readonly (Topic | (string & {}))[];
  readonly report: string;
  /** Topics that may be said too, and add nothing. */
  readonly also?: readonly Topic[];
  /** The figure that was asked for; no other may be. */
  readonly ask?: string;
  readonly status?: string;
  /** The column to rank by. */
  readonly by?: string;
  /** Holds only where no period was said. */
  readonly undated?: boolean;
  /** Holds only where one party was named. */
  readonly ofParty?: boolean;
}

const parties: readonly Topic[] = ['party', 'customer', 'supplier'];

/** For "who has the most". The first that accounts for the whole question holds. */
export const rankedSubjects: readonly ReportSubject[] = [
  { when: ['points'], report: 'loyalty', by: 'closing', also: parties },
  { when: ['who', 'owed', 'bill'], report: 'all_parties', by: 'balance' },
  // What a supplier is owed, the shop owes.
  { when: ['supplier', 'owed'], report: 'all_parties', by: 'balance', status: 'payable', also: ['balance', 'payment'] },
  { when: ['owed'], report: 'all_parties', by: 'balance', also: [...parties, 'balance', 'payment'] },
  {
    when: ['payable'],
    report: 'all_parties',
    by: 'balance',
    status: 'payable',
    also: [...parties, 'balance', 'payment'],
  },
  { when: ['balance'], report: 'all_parties', by: 'balance', also: parties },
  { when: ['item', 'profit'], report: 'item_profit', by: 'net_profit' },
  { when: ['category', 'profit'], report: 'category_profit', by: 'net_profit' },
  { when: ['bill', 'profit'], report: 'bill_profit', by: 'profit' },
  { when: ['party', 'profit'], report: 'party_profit', by: 'profit' },
  { when: ['customer', 'profit'], report: 'party_profit', by: 'profit' },
  { when: ['stock', 'value'], report: 'stock_summary', by: 'stock_value', also: ['item'] },
  { when: ['stock'], report: 'stock_summary', by: 'stock_qty', also: ['item'] },
  { when: ['item', 'sale'], report: 'item_by_party', by: 'sale_amount' },
  { when: ['stock', 'sale'], report: 'item_by_party', by: 'sale_amount' },
  { when: ['item', 'purchase'], report: 'item_by_party', by: 'purchase_amount' },
  { when: ['category', 'sale'], report: 'category_totals', by: 'sale_amount' },
  { when: ['customer'], report: 'party_totals', by: 'sale', also: ['sale'] },
  { when: ['supplier'], report: 'party_totals', by: 'purchase', also: ['purchase'] },
  { when: ['party', 'purchase'], report: 'party_totals', by: 'purchase' },
  { when: ['party'], report: 'party_totals', by: 'sale', also: ['sale'] },
  { when: ['item'], report: 'item_by_party', by: 'sale_amount' },
  { when: ['who', 'sale'], report: 'party_totals', by: 'sale' },
  { when: ['who', 'purchase'], report: 'party_totals', by: 'purchase' },
  { when: ['purchase', 'bill'], report: 'purchase', by: 'total' },
  { when: ['bill'], report: 'sale', by: 'total', also: ['sale'] },
  { when: ['expense'], report: 'expense_category', by: 'amount', also: ['category'] },
];

/** An old bill is unpaid too: those of this month alone would pass for all that is open. */
const openBills = (side: 'sale' | 'purchase' | 'bill', also: readonly Topic[]) =>
  (['overdue', 'unpaid', 'owed'] as const).flatMap((state): ReportSubject[] => {
    const [sum, count] = state === 'overdue' ? ['overdue', 'overdue_bills'] : ['total', 'bills'];
    const report = side === 'purchase' ? 'purchase_aging' : 'sale_aging';
    const open = { report, also: [...also, 'who'] as const, undated: true };
    return [
      { ...open, when: [side, state, 'count'], ask: count },
      { ...open, when: [side, state], ask: sum },
    ];
  });

/** How many of the parties owe, or are owed. */
const countedDebts = parties.flatMap((party): ReportSubject[] => {
  const counted = { report: 'all_parties', ask: 'count', also: ['who', 'balance', 'payment'] as const };
  const owed = party === 'supplier' ? 'payable' : 'receivable';
  return [
    { ...counted, when: [party, 'count', 'owed'], status: owed },
    { ...counted, when: [party, 'count', 'payable'], status: 'payable' },
  ];
});

export const summedSubjects: readonly ReportSubject[] = [
  ...openBills('purchase', ['bill']),
  ...openBills('sale', ['bill']),
  ...openBills('bill', []),
  ...countedDebts,
  { when: ['month_totals', 'sale'], report: 'month_totals', ask: 'sale', also: ['bill'] },
  { when: ['month_totals', 'purchase'], report: 'month_totals', ask: 'purchase', also: ['bill'] },
  { when: ['purchase', 'count'], report: 'purchase', ask: 'bills', also: ['bill'] },
  { when: ['sale', 'count'], report: 'sale', ask: 'bills', also: ['bill'] },
  { when: ['bill', 'count'], report: 'sale', ask: 'bills' },
  { when: ['purchase'], report: 'purchase', also: ['bill', 'stock'] },
  { when: ['sale'], report: 'sale', also: ['bill', 'stock'] },
  { when: ['bill'], report: 'sale' },
  { when: ['expense'], report: 'expense' },
  { when: ['profit'], report: 'profit_loss', ask: 'net_profit' },
  { when: ['gross_profit'], report: 'profit_loss', ask: 'gross_profit' },
  { when: ['statement'], report: 'party_statement', also: parties },
  { when: ['statement'], report: 'bank_statement', also: ['bank'] },
  { when: ['bank_statement'], report: 'bank_statement', also: ['bank'] },
  { when: ['deposit'], report: 'bank_statement', ask: 'deposit', also: ['bank'] },
  { when: ['withdrawal'], report: 'bank_statement', ask: 'withdrawal', also: ['bank'] },
  { when: ['cash_in'], report: 'cash_flow', ask: 'cash_in' },
  { when: ['cash_out'], report: 'cash_flow', ask: 'cash_out' },
  { when: ['cash', 'received'], report: 'cash_flow', ask: 'cash_in' },
  { when: ['cash', 'paid'], report: 'cash_flow', ask: 'cash_out' },
  { when: ['stock'], report: 'stock_summary', also: ['item'] },
  { when: ['out_of_stock'], report: 'stock_summary', ask: 'out_of_stock', also: ['item', 'stock', 'count', 'who'] },
  { when: ['low_stock'], report: 'low_stock', also: ['item', 'stock', 'who'] },
  { when: ['discount'], report: 'discount', also: ['paid'] },
  // What a party pays on the bill itself is no payment, but stands in its statement.
  { when: ['received'], report: 'party_statement', ask: 'money_in', also: ['payment'], ofParty: true },
  { when: ['paid'], report: 'party_statement', ask: 'money_out', also: ['payment'], ofParty: true },
  { when: ['received', 'count'], report: 'payments', status: 'in', ask: 'count', also: ['payment'] },
  { when: ['paid', 'count'], report: 'payments', status: 'out', ask: 'count', also: ['payment'] },
  { when: ['received'], report: 'payments', status: 'in', ask: 'money_in', also: ['payment'] },
  { when: ['payment_in'], report: 'payments', status: 'in', ask: 'money_in' },
  { when: ['paid'], report: 'payments', status: 'out', ask: 'money_out', also: ['payment'] },
  { when: ['payment_out'], report: 'payments', status: 'out', ask: 'money_out' },
  { when: ['payment', 'unused'], report: 'sale_aging', ask: 'unadjusted', undated: true },
  { when: ['payment'], report: 'payments' },
  { when: ['supplier', 'owed'], report: 'all_parties', ask: 'payable', also: ['who', 'balance', 'payment'] },
  { when: ['owed'], report: 'all_parties', ask: 'receivable', also: [...parties, 'who', 'balance', 'payment'] },
  { when: ['payable'], report: 'all_parties', ask: 'payable', also: [...parties, 'who', 'balance', 'payment'] },
  { when: ['overdue'], report: 'sale_aging', ask: 'overdue', also: ['payment'] },
  { when: ['points'], report: 'loyalty' },
  { when: ['order'], report: 'order_list' },
  // An intent has room for one status. Where the state takes it, the device asks for the kind of order.
  { when: ['sale_order', 'owed'], report: 'order_list', status: 'open' },
  { when: ['purchase_order', 'owed'], report: 'order_list', status: 'open' },
  { when: ['sale_order'], report: 'order_list', status: 'sale_order' },
  { when: ['purchase_order'], report: 'order_list', status: 'purchase_order' },
  // "Kitne return aaye": what comes back is received, too.
  {
    when: ['credit_note'],
    report: 'all_transactions',
    status: 'credit_note',
    ask: 'count',
    also: ['count', 'received'],
  },
  { when: ['debit_note'], report: 'all_transactions', status: 'debit_note', ask: 'count', also: ['count'] },
  { when: ['party', 'sale'], report: 'party_totals', ask: 'sale' },
  { when: ['customer', 'sale'], report: 'party_totals', ask: 'sale' },
  { when: ['party', 'purchase'], report: 'party_totals', ask: 'purchase' },
  { when: ['supplier', 'purchase'], report: 'party_totals', ask: 'purchase' },
  { when: ['item', 'sale'], report: 'item_by_party', ask: 'sale_amount' },
  { when: ['item', 'purchase'], report: 'item_by_party', ask: 'purchase_amount' },
  { when: ['category', 'sale'], report: 'category_totals', ask: 'sale_amount' },
  { when: ['category', 'expense'], report: 'expense_category' },
  { when: ['item', 'profit'], report: 'item_profit', ask: 'net_profit' },
  { when: ['party', 'profit'], report: 'party_profit', ask: 'profit' },
  { when: ['bill', 'profit'], report: 'bill_profit', ask: 'profit' },
  { when: ['party', 'count'], report: 'all_parties', ask: 'count' },
  { when: ['party', 'howMuch'], report: 'all_parties', ask: 'count' },
  { when: ['party', 'balance'], report: 'all_parties' },
  { when: ['all_parties', 'balance'], report: 'all_parties' },
  { when: ['item', 'count'], report: 'stock_summary', ask: 'items' },
  { when: ['item', 'howMuch'], report: 'stock_summary', ask: 'items' },
];

/** For a name that the report of the plain word does not take, such as an item's. */
export const narrowedSubjects: readonly ReportSubject[] = [
  { when: ['sale', 'sale_qty'], report: 'party_items', ask: 'sale_qty', also: ['count'] },
  { when: ['sale'], report: 'party_items', ask: 'sale_amount' },
  { when: ['purchase'], report: 'party_items', ask: 'purchase_amount' },
];

/** The figure that is meant where the report's first one is another. */
export const leadingFigures: Readonly<Record<string, string>> = {
  purchase: 'total',
  profit_loss: 'net_profit',
  item_profit: 'net_profit',
  category_profit: 'net_profit',
  party_profit: 'profit',
  bill_profit: 'profit',
  item_discount: 'discount',
};

/** What is asked of the records of one status: of an unpaid bill the part that is open, of a cancelled one that it is. */
export const statusFigures: Readonly<Record<string, readonly string[]>> = {
  unpaid: ['balance'],
  partial: ['balance', 'unused'],
  overdue: ['balance'],
  unused: ['unused'],
  cancelled: ['bills', 'count'],
};

/** The period that is meant where none was said, if it is not this month. */
export const leadingPeriods: Readonly<Record<string, Period>> = { month_totals: 'fy' };

/** The ids in the catalogue that a topic may stand for, besides its own. */
export const otherIds: Partial<Record<Topic, readonly string[]>> = {
  sale: ['sales', 'sale_amount', 'total_sale'],
  purchase: ['purchase_amount', 'total_purchase'],
  profit: ['net_profit'],
  received: ['money_in', 'cash_in'],
  paid: ['money_out', 'cash_out'],
  owed: ['unpaid', 'open', 'receivable', 'balance'],
  balance: ['closing_balance', 'closing'],
  value: ['stock_value', 'total'],
  count: ['items'],
  item: ['items'],
  party: ['parties'],
};
