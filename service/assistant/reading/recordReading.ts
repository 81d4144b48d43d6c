import type { NameField } from './names';
import { type Intent, type QuestionParts, Topics } from './questionParts';
import type { Topic } from './wordTable';

type Args = Record<string, unknown> & { readonly kind: string };

interface Reading {
  /** The kind of record that a name in the question must refer to. Absent if the question must not contain a name. */
  readonly names?: NameField;
  readonly read: (topics: Topics, parts: QuestionParts) => Args | false;
}

const screens: readonly (readonly [string, ...Topic[]])[] = [
  ['dashboard', 'dashboard'],
  ['cashbank', 'cash', 'bank'],
  ['purchases.payments', 'purchase', 'payment'],
  ['purchases', 'purchase', 'bill'],
  ['sales.payments', 'sale', 'payment'],
  ['sales', 'sale', 'bill'],
  ['sales', 'sale'],
  ['sales', 'bill'],
  ['sales.estimates', 'estimate'],
  ['sales.proforma', 'proforma'],
  ['sales.payments', 'payment_in'],
  ['sales.payments', 'payment'],
  ['sales.orders', 'sale_order'],
  ['sales.orders', 'order'],
  ['sales.challans', 'challan'],
  ['sales.returns', 'credit_note'],
  ['purchases', 'purchase'],
  ['purchases.payments', 'payment_out'],
  ['purchases.expenses', 'expense'],
  ['purchases.orders', 'purchase_order'],
  ['purchases.returns', 'debit_note'],
  ['parties', 'party'],
  ['parties', 'customer'],
  ['parties', 'supplier'],
  ['items', 'item'],
  ['items.godowns', 'godown'],
  ['items.barcodes', 'barcodes'],
  ['reports', 'report'],
  ['cashbank', 'bank'],
  ['cashbank.cash', 'cash'],
  ['cashbank.cheques', 'cheque'],
  ['accounting', 'accounting'],
  ['rejections', 'rejections'],
  ['activity', 'activity'],
  ['users', 'user'],
];

const documentTypes: readonly (readonly [string, ...Topic[]])[] = [
  ['payment_out', 'payment', 'paid'],
  ['payment_in', 'payment', 'received'],
  ['payment_in', 'payment_in'],
  ['payment_out', 'payment_out'],
  ['estimate', 'estimate'],
  ['proforma', 'proforma'],
  ['sale_order', 'sale_order'],
  ['purchase_order', 'purchase_order'],
  ['challan', 'challan'],
  ['credit_note', 'credit_note'],
  ['debit_note', 'debit_note'],
  ['expense', 'expense'],
  ['purchase', 'purchase'],
  ['sale', 'sale'],
  ['sale', 'bill'],
];

/** The topics that a document's number may follow, as in "bill 42". */
export const documentTopics: readonly string[] = [...documentTypes.flatMap(([, ...topics]) => topics), 'order'];

const firstOf = (topics: Topics, table: typeof screens) => table.find(([, ...needs]) => topics.takeAll(needs))?.[0];

const oneOf = (topics: Topics, ...asks: Topic[]) => asks.find((ask) => topics.take(ask));

function readScreen(topics: Topics, { periods }: QuestionParts): Args | false {
  topics.take('screen');
  const counted = periods.length > 0 || topics.has('total') || topics.has('howMuch');
  const screen = counted ? undefined : firstOf(topics, screens);
  return screen !== undefined && { kind: 'screen', screen };
}

const namedScreen: Reading = {
  read: (topics, parts) => (topics.has('open') || topics.has('screen')) && readScreen(topics, parts),
};

const lastBill: Reading = {
  names: 'party',
  read: (topics, { names }) =>
    names.length > 0 &&
    topics.take('when', 'howMuch', 'total') &&
    topics.takeAll(['last', 'bill']) && { kind: 'party', ask: 'last_bill' },
};

const document: Reading = {
  names: 'party',
  read(topics, { number, names, periods }) {
    // "Open Asha's bill" means one bill; "open Asha's sales" means the report.
    const isOne =
      topics.has('open') &&
      names.length > 0 &&
      !(topics.has('sale') || topics.has('purchase') || topics.has('expense'));
    if (periods.length > 0 || !(topics.take('last') || number || isOne)) return false;
    const type = firstOf(topics, documentTypes);
    // "Order" and "payment" alone do not tell the type, e.g. sale order or purchase order. `doc_type` is then
    // undefined, and the app asks the user.
    const untyped = topics.take('order', 'payment');
    if (type ? untyped : !untyped && !number) return false;
    topics.take('bill', 'number', 'when');
    return { kind: 'document', doc_type: type, number };
  },
};

function cashBankAsk(topics: Topics, named: boolean): string | undefined | false {
  if (topics.take('cheque')) {
    topics.take('owed');
    if (topics.take('deposit', 'received')) return 'cheques_in';
    return topics.take('payable', 'paid') && 'cheques_out';
  }
  const bank = topics.take('bank');
  if (named) return undefined;
  if (topics.take('cash')) return bank ? undefined : 'cash';
  return bank && (topics.take('count') ? 'bank_count' : 'bank_total');
}

const cashBank: Reading = {
  names: 'bank',
  read(topics, { names: [name] }) {
    if (name && name.field !== 'bank' && !(name.anchored && topics.has('bank'))) return false;
    topics.take('balance');
    const ask = cashBankAsk(topics, name !== undefined);
    return ask !== false && { kind: 'cash_bank', ask };
  },
};

const item: Reading = {
  names: 'item',
  read(topics, { names: [name] }) {
    let ask: string | undefined = oneOf(topics, 'location', 'mrp', 'purchase_price', 'sale_price');
    if (!ask && topics.take('price')) ask = 'sale_price';
    if (!ask && name && topics.take('stock', 'in_stock', 'count')) ask = 'stock';
    // In "rice ka stock kitna baki hai", the word for "due" means what is left.
    if (ask === 'stock') topics.take('owed', 'balance');
    // "Rice kitna bacha hai" ("how much rice is left") also asks for the stock. "Asha ka kitna bacha hai" may ask for
    // money, so it is not read here.
    if (!ask && name && !name.anchored && topics.has('left')) ask = 'stock';
    const isItem = topics.take('item') && name !== undefined;
    return (ask !== undefined || isItem || name?.field === 'item') && { kind: 'item', ask };
  },
};

const party: Reading = {
  names: 'party',
  read(topics, { names: [name] }) {
    const ask =
      oneOf(topics, 'address', 'phone', 'gstin', 'email') ?? (name && topics.take('number') ? 'phone' : undefined);
    return (ask !== undefined || name?.field === 'party') && { kind: 'party', ask };
  },
};

const loyalty: Reading = {
  names: 'party',
  read(topics, { names }) {
    if (names.length === 0 || !topics.take('points')) return false;
    const counted = topics.take('count', 'balance') ? 'points' : undefined;
    return { kind: 'loyalty', ask: topics.take('value', 'price') ? 'value' : counted };
  },
};

const dues: Reading = {
  names: 'party',
  read(topics, { names }) {
    // Without a name, only "balance" is read here, and the app asks for the party. Reports answer other questions about
    // dues.
    if (names.length === 0) return !topics.has('total') && topics.take('balance') && { kind: 'dues' };
    const overdue = topics.take('overdue');
    if (!topics.take('balance', 'owed', 'payable') && !overdue) return false;
    topics.take('bill', 'payment');
    return { kind: 'dues', ask: overdue ? 'overdue' : undefined };
  },
};

function intentBy({ names: field, read }: Reading, parts: QuestionParts): Intent | null {
  const [name, another] = parts.names;
  if (another || (name && (name.field ?? field) !== field) || (name && !field)) return null;
  // Questions about a record are only answered for today, since a record has only its current state.
  if (parts.periods.some((period) => period !== 'today')) return null;
  const topics = new Topics(parts);
  const args = read(topics, parts);
  if (!args || !topics.allTaken || args.number !== parts.number) return null;
  return { capability: 'record.open', args: { ...args, name: name && { text: name.text } } };
}

const readings = [namedScreen, lastBill, document, cashBank, item, party, loyalty, dues];

/**
 * Reads a question about a single record or about cash and bank, or a request to open a screen. Returns null for any
 * other question.
 */
export function recordIntents(parts: QuestionParts): Intent[] | null {
  const intent = readings.map((reading) => intentBy(reading, parts)).find(Boolean);
  return intent ? [intent] : null;
}

/** Reads a question that no report answers as a request to open a screen, as in "show estimates". */
export function screenIntents(parts: QuestionParts): Intent[] | null {
  const intent = intentBy({ read: readScreen }, parts);
  return intent && [intent];
}
