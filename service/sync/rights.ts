import type { TableName } from '@/data/schema/schema';
import { Perm } from '@/domain/company/permissions';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { Transfer } from '@/domain/ledger/transfer';
import type { RowData } from '../store/companyRows';
import { changesBooks } from './checks';
import type { Change } from './uploadBody';

/** Any one of the keys suffices; an empty list lets nobody pass. */
type AnyOf = readonly string[];

/** The service alone writes these; devices get them by sync. */
const serverOnly: ReadonlySet<TableName> = new Set<TableName>([
  'companies',
  'company_members',
  'roles',
  'help_topics',
  'currencies',
  'numbering_devices',
  'sync_rejections',
]);

/** Whoever writes, changes or ends some kind of bill or payment. */
export const billing: AnyOf = [
  ...new Set(DocTypeSpecs.all.flatMap(({ perm, cancelPerm }) => [perm, cancelPerm])),
  Perm.salesAmend,
  Perm.purchasesAmend,
  Perm.paymentsIn,
  Perm.paymentsOut,
];

/** Tables whose rows are saved for their own sake. Who may save them in the app may upload them. */
const ofTable: Partial<Record<TableName, AnyOf>> = {
  items: [Perm.itemsWrite],
  item_categories: [Perm.itemsWrite],
  item_bom: [Perm.itemsWrite],
  item_bom_costs: [Perm.itemsWrite],
  item_images: [Perm.itemsWrite],
  categories: [Perm.itemsWrite],
  units: [Perm.itemsWrite],
  unit_conversions: [Perm.itemsWrite],
  expense_items: [Perm.expensesWrite],
  expenses: [Perm.expensesWrite],
  parties: [Perm.partiesWrite],
  party_groups: [Perm.partiesWrite],
  // Expense categories and banks have accounts as well.
  accounts: [Perm.ledgerJournal, Perm.expensesWrite, Perm.cashbankBanks],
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

const stock = [Perm.stockAdjust, Perm.itemsWrite];

/** What comes with something else, and needs a right only when it comes alone. */
const alone: Partial<Record<TableName, AnyOf>> = {
  stock_movements: stock,
  serial_movements: stock,
  journal_lines: [Perm.ledgerJournal],
  stock_transfer_lines: stock,
  item_batches: [...stock, ...billing],
  item_serials: [...stock, ...billing],
  item_code_series: [Perm.itemsWrite],
  custom_field_values: [Perm.itemsWrite, Perm.partiesWrite, ...billing],
  loyalty_ledger: [Perm.loyaltyAdjust],
  payment_allocations: [Perm.paymentsIn, Perm.paymentsOut],
  bill_links: [Perm.salesAmend, Perm.purchasesAmend, Perm.paymentsIn, Perm.paymentsOut],
  document_links: billing,
  invoice_lines: billing,
  invoice_taxes: billing,
  invoice_revisions: billing,
  number_series: billing,
  party_item_rates: billing,
};

/** Entries that no record carries are openings, and belong to what they open. */
function ofEntry(sourceType: string): AnyOf {
  if (sourceType.startsWith('party_opening')) return [Perm.partiesWrite];
  if (sourceType.startsWith('bank_opening')) return [Perm.cashbankBanks];
  return ['opening', 'adjustment', 'reversal'].includes(sourceType) ? stock : [Perm.ledgerJournal];
}

function neededAlone(changes: readonly Change[]): AnyOf[] {
  const entries = changes.filter(({ table }) => table === 'journal_entries');
  if (entries.length > 0) return entries.map(({ data }) => ofEntry(`${data.source_type}`));
  return changes.flatMap(({ table }) => (alone[table] ? [alone[table]] : []));
}

/** Settings that the bill editor changes for whoever is billing. */
const editorSettings = new Set(['item.low_stock_dialog']);

const ends = ({ data }: Change) => 'status' in data || 'deleted_at' in data;

function ofDocument(change: Change, { doc_type: docType, status }: RowData): AnyOf | null {
  const spec = DocTypeSpecs.all.find((one) => one.docType === docType);
  // An edit of a bill that is not on file is refused for that, whoever makes it.
  if (!spec) return change.op === 'PUT' ? [] : null;
  const { perm, cancelPerm } = spec;
  if (change.op === 'PUT') return [perm];
  // A draft is in no book yet. It is dropped by whoever may write such documents.
  if (status === 'draft' && !('status' in change.data)) return [perm];
  if (!changesBooks(change)) return null;
  if (ends(change)) return [cancelPerm];
  if (docType === 'expense') return [Perm.expensesWrite];
  return [cancelPerm === Perm.salesCancel ? Perm.salesAmend : Perm.purchasesAmend];
}

function ofPayment(change: Change, kind: string): AnyOf | null {
  const out = kind === 'out';
  if (change.op === 'PUT') return [out ? Perm.paymentsOut : Perm.paymentsIn];
  if (!changesBooks(change)) return null;
  if (ends(change)) return [out ? Perm.purchasesCancel : Perm.salesCancel];
  return [out ? Perm.purchasesAmend : Perm.salesAmend];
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

function neededFor(change: Change, row: RowData): AnyOf | null {
  if (change.table === 'invoices') return ofDocument(change, row);
  // Taking any other row away undoes what was refused; what is on file stays there whoever asks.
  if (change.op === 'DELETE') return null;
  switch (change.table) {
    case 'payments':
      return ofPayment(change, `${row.kind}`);
    case 'cash_transfers':
      return ofTransfer(`${row.kind}`);
    case 'company_settings':
      return ofSetting(`${row.key}`);
    default:
      return ofTable[change.table] ?? null;
  }
}

/**
 * Whether a member may save this transaction. `statesOf` gives a row as it stands and as it would: judged by one alone, a
 * change could first turn the row into something that its maker may touch.
 */
export function maySave(
  permissions: ReadonlySet<string>,
  changes: readonly Change[],
  statesOf: (change: Change) => readonly RowData[],
): boolean {
  if (changes.some(({ table }) => serverOnly.has(table))) return false;
  const needed = changes
    .flatMap((change) => statesOf(change).map((row) => neededFor(change, row)))
    .filter((keys) => keys !== null);
  const asked = needed.length > 0 ? needed : neededAlone(changes.filter(({ op }) => op !== 'DELETE'));
  return asked.every((keys) => keys.some((key) => permissions.has(key)));
}
