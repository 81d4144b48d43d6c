import type { Period } from './lexicon';
import type { Topic } from './wordTable';

/** A report, and the topics of the questions that it answers. */
export interface ReportSubject {
  readonly when: readonly (Topic | (string & {}))[];
  readonly report: string;
  /** Topics that may also be in the question, and change nothing. */
  readonly also?: readonly Topic[];
  /** The figure of the report that answers the question. The question must not name another figure. */
  readonly ask?: string;
  readonly status?: string;
  /** The column by which to rank. */
  readonly by?: string;
  /** Whether this applies only to questions without a period. */
  readonly undated?: boolean;
  /** Whether this applies only to questions that name exactly one party. */
  readonly ofParty?: boolean;
}

const parties: readonly Topic[] = ['party', 'customer', 'supplier'];

/** For rankings, as in "who has the most". The first entry that explains the whole question counts. */
export const rankedSubjects: readonly ReportSubject[] = [
  { when: ['points'], report: 'loyalty', by: 'closing', also: parties },
  { when: ['who', 'owed', 'bill'], report: 'all_parties', by: 'balance' },
  // Money owed to a supplier is payable for the shop.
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

/**
 * Questions about unpaid and overdue bills without a period. The aging reports answer them, since they list the open
 * bills of all periods.
 */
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

/** Questions for the number of parties that owe money, or to which money is owed. */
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
  // The amount received from or paid to one party is read from its statement, since the payments report does not
  // include money that was paid on a bill itself.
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
  // An intent has only one status. In the next two entries it is "open", so it cannot also tell the type of order, and
  // the app asks the user for the type.
  { when: ['sale_order', 'owed'], report: 'order_list', status: 'open' },
  { when: ['purchase_order', 'owed'], report: 'order_list', status: 'open' },
  { when: ['sale_order'], report: 'order_list', status: 'sale_order' },
  { when: ['purchase_order'], report: 'order_list', status: 'purchase_order' },
  // The topic "received" may be in the question, too: "aaye" in "kitne return aaye" has this meaning.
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

/** For questions that name an item or a category, if the usual report cannot be filtered by it. */
export const narrowedSubjects: readonly ReportSubject[] = [
  { when: ['sale', 'sale_qty'], report: 'party_items', ask: 'sale_qty', also: ['count'] },
  { when: ['sale'], report: 'party_items', ask: 'sale_amount' },
  { when: ['purchase'], report: 'party_items', ask: 'purchase_amount' },
];

/** The main figure of a report, where it is not the first one. */
export const leadingFigures: Readonly<Record<string, string>> = {
  purchase: 'total',
  profit_loss: 'net_profit',
  item_profit: 'net_profit',
  category_profit: 'net_profit',
  party_profit: 'profit',
  bill_profit: 'profit',
  item_discount: 'discount',
};

/**
 * The figures that answer questions about records with a status: for unpaid bills the open amount, for cancelled bills
 * how many there are. The first figure that the report has is used.
 */
export const statusFigures: Readonly<Record<string, readonly string[]>> = {
  unpaid: ['balance'],
  partial: ['balance', 'unused'],
  overdue: ['balance'],
  unused: ['unused'],
  cancelled: ['bills', 'count'],
};

/**
 * The default periods of reports, for questions that name no period. Reports that are not listed here use this month.
 */
export const leadingPeriods: Readonly<Record<string, Period>> = { month_totals: 'fy' };

/** The ids in the report catalogue that a topic can stand for, besides the id that equals the topic's name. */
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
