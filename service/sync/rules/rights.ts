import { BankOpeningSource } from '@/data/cashbank/bankRepository';
import type { TableName } from '@/data/schema/schema';
import { Perm } from '@/domain/company/permissions';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { PartyOpeningSource } from '@/domain/ledger/openingBalance';
import { Transfer } from '@/domain/ledger/transfer';
import type { RowData } from '../../store/companyRows';
import { Refusal } from '../refusals';
import { changesBooks, editedColumns, isDraft, isEnded, type Upload, type Written } from '../upload';
import { belongsToRecord } from './belonging';
import { isTie } from './ties';

/** Permissions of which the user needs only one. An empty list allows nobody. */
type AnyOf = readonly string[];

/** The permissions for creating, editing and cancelling any kind of bill or payment. */
export const billing: AnyOf = [
  ...new Set(DocTypeSpecs.all.flatMap(({ perm, cancelPerm }) => [perm, cancelPerm])),
  Perm.salesAmend,
  Perm.purchasesAmend,
  Perm.paymentsIn,
  Perm.paymentsOut,
];

const stock = [Perm.stockAdjust, Perm.itemsWrite];

/**
 * The permissions for uploading rows of a table, the same as for saving them in the app. For other tables, see `ofRow`.
 */
const ofTable: Partial<Record<TableName, AnyOf>> = {
  items: [Perm.itemsWrite],
  item_categories: [Perm.itemsWrite],
  item_code_series: [Perm.itemsWrite],
  item_batches: [...stock, ...billing],
  item_serials: [...stock, ...billing],
  item_images: [Perm.itemsWrite],
  categories: [Perm.itemsWrite],
  units: [Perm.itemsWrite],
  unit_conversions: [Perm.itemsWrite],
  expense_items: [Perm.expensesWrite],
  expenses: [Perm.expensesWrite],
  parties: [Perm.partiesWrite],
  party_groups: [Perm.partiesWrite],
  party_item_rates: billing,
  bill_links: [Perm.salesAmend, Perm.purchasesAmend, Perm.expensesWrite, Perm.paymentsIn, Perm.paymentsOut],
  bank_accounts: [Perm.cashbankBanks],
  bank_account_print_firms: [Perm.cashbankBanks, Perm.settingsManage],
  fiscal_periods: [Perm.periodsLock],
  branches: [Perm.branchesManage],
  firms: [Perm.companyManage],
  company_assets: [Perm.companyManage, Perm.settingsManage],
  custom_field_defs: [Perm.settingsManage],
  doc_prefixes: [Perm.settingsManage],
  doc_terms: [Perm.settingsManage],
  exchange_rates: [Perm.settingsManage],
  tax_rates: [Perm.settingsManage],
  tax_groups: [Perm.settingsManage],
  tax_group_members: [Perm.settingsManage],
  stock_transfers: [Perm.stockAdjust],
  ai_aliases: [Perm.assistantUse],
  ai_preferences: [Perm.assistantUse],
  ai_habits: [Perm.assistantUse],
};

/** Settings that the bill editor changes itself, so a permission for billing is enough. */
const editorSettings = new Set(['item.low_stock_dialog']);

/** The permissions for creating, editing and ending one kind of bill or payment. To end means to cancel or delete. */
interface RecordRights {
  readonly make: AnyOf;
  readonly edit: AnyOf;
  readonly end: AnyOf;
}

function rightsOf(docType: unknown): RecordRights {
  if (docType === 'payment_in') return { make: [Perm.paymentsIn], edit: [Perm.salesAmend], end: [Perm.salesCancel] };
  if (docType === 'payment_out') {
    return { make: [Perm.paymentsOut], edit: [Perm.purchasesAmend], end: [Perm.purchasesCancel] };
  }
  const spec = DocTypeSpecs.find(`${docType}`);
  if (!spec) return { make: [], edit: [], end: [] };
  const ofSide = spec.side === 'sales' ? Perm.salesAmend : Perm.purchasesAmend;
  return { make: [spec.perm], edit: [...new Set([ofSide, spec.amendPerm])], end: [spec.cancelPerm] };
}

const paymentType = (payment: RowData | null) => (payment?.kind === 'out' ? 'payment_out' : 'payment_in');

/** The permissions for creating or editing a kind of document. */
function ofWriting(docType: unknown): AnyOf {
  const { make, edit } = rightsOf(docType);
  return [...make, ...edit];
}

const endColumns = new Set(['status', 'cancel_reason', 'cancelled_at', 'deleted_at']);

function ofRecord(change: Written, row: RowData, docType: unknown): AnyOf[] {
  const { make, edit, end } = rightsOf(docType);
  // A draft is not in the books yet. Users who may create such a document may also delete its draft.
  if (isDraft(row)) return [make];
  if (change.op === 'PUT') return isEnded(row) ? [make, end] : [make];
  if (!changesBooks(change)) return [];
  return editedColumns(change).map((column) => (endColumns.has(column) ? end : edit));
}

/** The permissions for postings without a record, such as opening balances and stock adjustments. */
function ofPosting(upload: Upload, table: TableName, { source_type: type, source_id: id, item_id }: RowData): AnyOf {
  if (type === 'adjustment') return [Perm.stockAdjust];
  if (type === 'opening' || type === 'reversal') {
    const isOfRecord = upload.row('invoices', id) ?? upload.row('payments', id) ?? upload.row('cash_transfers', id);
    return !isOfRecord && (item_id ?? id) === id ? stock : [];
  }
  if (table !== 'journal_entries' || ['invoice', 'payment', 'transfer'].includes(`${type}`)) return [];
  if (Object.values<unknown>(PartyOpeningSource).includes(type)) return [Perm.partiesWrite];
  return [Object.values<unknown>(BankOpeningSource).includes(type) ? Perm.cashbankBanks : Perm.ledgerJournal];
}

function ofTransfer(kind: string): AnyOf {
  return [Transfer.isKind(kind) && Transfer.isAdjustment(kind) ? Perm.cashbankAdjust : Perm.cashbankTransfer];
}

function ofSetting(key: string): AnyOf {
  if (editorSettings.has(key)) return billing;
  return key === 'tax.lock_before'
    ? [Perm.settingsManage, Perm.periodsLock]
    : [Perm.settingsManage, Perm.companyManage];
}

function ofCustomValue(upload: Upload, { entity, entity_id: id }: RowData): AnyOf {
  if (entity !== 'invoice') return [entity === 'party' ? Perm.partiesWrite : Perm.itemsWrite];
  const bill = upload.row('invoices', id);
  return bill ? ofWriting(bill.doc_type) : billing;
}

function ofRow(upload: Upload, table: TableName, row: RowData): AnyOf {
  switch (table) {
    case 'journal_entries':
    case 'stock_movements':
    case 'serial_movements':
      return ofPosting(upload, table, row);
    case 'loyalty_ledger':
      return row.kind === 'adjust' && !row.invoice_id ? [Perm.loyaltyAdjust] : [];
    case 'payment_allocations':
      return rightsOf(paymentType(upload.row('payments', row.payment_id))).make;
    case 'number_series':
      // Creating a firm also creates its number series, so the permission to manage the company is enough.
      return [...ofWriting(row.doc_type), Perm.companyManage];
    case 'accounts':
      return row.type === 'expense' ? [Perm.ledgerJournal, Perm.expensesWrite] : [Perm.ledgerJournal];
    case 'custom_field_values':
      return ofCustomValue(upload, row);
    case 'cash_transfers':
      return ofTransfer(`${row.kind}`);
    case 'company_settings':
      return ofSetting(`${row.key}`);
    default:
      return ofTable[table] ?? [];
  }
}

const never = () => false;
/**
 * Whether a column of a counter, e.g. a number series, may change. `created_at` may: a device that has not received the
 * counter yet creates its row again.
 */
const counter = (column: string) => column === 'next_number' || column === 'created_at';
const allButTheEnd = (column: string) => column !== 'deleted_at';
const details = (column: string) => column !== 'deleted_at' && column !== 'item_id';

/**
 * Tells whether a column of a stored row may change, for tables in which the app changes only some columns or none. For
 * corrections of a batch, see `bringsIn`.
 */
const changeable: Partial<Record<TableName, (column: string) => boolean>> = {
  item_batches: never,
  item_serials: never,
  unit_conversions: never,
  number_series: counter,
  item_code_series: counter,
  party_item_rates: allButTheEnd,
  custom_field_values: allButTheEnd,
};

/**
 * Whether a transaction adds goods of a batch to the stock, by a purchase, opening stock or an adjustment. Only such a
 * transaction may correct the details of the batch, e.g. the expiry date.
 */
const bringsIn = (upload: Upload, batchId: string): boolean =>
  upload.savedWith('stock_movements', 'batch_id', batchId).some(({ after: { source_type, source_id, qty_delta } }) => {
    const isCount = source_type === 'opening' || source_type === 'adjustment';
    const isPurchase = source_type === 'invoice' && upload.row('invoices', source_id)?.doc_type === 'purchase';
    return Number(qty_delta) > 0 && (isCount || isPurchase);
  });

function changesFixed(upload: Upload, change: Written): boolean {
  const { table, before, after, id } = change;
  const fixed = changeable[table];
  if (!before || !fixed) return false;
  const mayChange = table === 'item_batches' && bringsIn(upload, id) ? details : fixed;
  // A device may send a stored row as new, with all its columns. Only changed values count as edits.
  const edited = editedColumns(change).filter((column) => (before[column] ?? null) !== (after?.[column] ?? null));
  return !edited.every(mayChange);
}

function neededFor(upload: Upload, change: Written, row: RowData): AnyOf[] {
  if (changesFixed(upload, change)) return [[]];
  if (change.table === 'invoices') return ofRecord(change, row, row.doc_type);
  if (change.table === 'payments') return ofRecord(change, row, paymentType(row));
  // When a device undoes a refused bill, it deletes the bill's links, even if they are deleted already. This needs no
  // permission.
  if (isTie(change) && change.before?.deleted_at && change.after?.deleted_at) return [];
  return belongsToRecord(upload, change, row) ? [] : [ofRow(upload, change.table, row)];
}

/**
 * Checks the permissions for the row both before and after the change. Otherwise users could change a row that they may
 * not edit into one that they may edit.
 */
export function hasRight(upload: Upload, change: Written): boolean {
  const needed = [change.before, change.after].flatMap((row) => (row ? neededFor(upload, change, row) : []));
  return needed.every((keys) => keys.some((key) => upload.sender.permissions.has(key)));
}

/**
 * Checks every row of a transaction: one permitted row must not let the other rows pass. The parts of a record, e.g.
 * the lines of a bill, need only the permission for the record.
 */
export function checkRights(upload: Upload): void {
  if (upload.written.every((change) => hasRight(upload, change))) return;
  throw new Refusal('permission_denied', 'Your role does not allow this.');
}
