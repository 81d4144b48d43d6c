import { BankOpeningSource } from '@/data/cashbank/bankRepository';
import type { TableName } from '@/data/schema/schema';
import { dec, text } from '@/data/store/rowReaders';
import { Accounts } from '@/domain/ledger/accounts';
import { AccountOpeningSource, PartyOpeningSource } from '@/domain/ledger/openingBalance';
import { sum, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { type RowData, readRow } from '../store/companyRows';
import type { Store } from '../store/store';
import type { ReceivedUpload } from '../sync/receive';
import type { AppliedChange } from '../sync/upload';
import { recordActivity } from './activity';
import { columnChanges, type FieldChanges, settingChanges } from './recordChanges';
import { taxGroupRates } from './taxGroupRates';

/**
 * Tables whose records are logged as created, changed, deleted or restored, each with its name in the log. Tax groups
 * are logged in the same way by `taxGroupEntries`.
 */
const subjects: Partial<Record<TableName, string>> = {
  items: 'item',
  categories: 'category',
  units: 'unit',
  parties: 'party',
  party_groups: 'party_group',
  branches: 'branch',
  firms: 'firm',
  custom_field_defs: 'custom_field',
  tax_rates: 'tax_rate',
  cash_transfers: 'transfer',
  bank_accounts: 'bank',
  accounts: 'ledger',
};

/** The records that can have an opening balance, by the `source_type` of its journal entry. */
const openings: Readonly<Record<string, { readonly subject: string; readonly table: TableName }>> = {
  [PartyOpeningSource.opening]: { subject: 'party', table: 'parties' },
  [AccountOpeningSource.opening]: { subject: 'ledger', table: 'accounts' },
  [BankOpeningSource.opening]: { subject: 'bank', table: 'bank_accounts' },
};

interface Entry {
  readonly action: string;
  readonly table: TableName;
  readonly rowId: string;
  readonly before?: object;
  readonly after: object;
}

/**
 * Writes the changes of an upload to the company's activity log, in the user's terms, e.g. one entry for a bill and
 * none for its lines.
 */
export function recordUpload(store: Store, { device, userId, changes, refusal }: ReceivedUpload): void {
  const { companyId, deviceId } = device;
  const nameOf = (table: TableName, id: unknown) => readRow(store, companyId, table, `${id}`)?.name ?? '';
  const entries = [
    ...changes.flatMap((change) => entryOf(change, nameOf)),
    ...taxGroupEntries(store, companyId, changes),
    ...stockEntries(changes, nameOf),
    ...openingEntries(changes, nameOf),
    ...(refusal ? [refusedEntry(refusal)] : []),
  ];
  const occurredAt = changes.find(({ after }) => after?.updated_at)?.after?.updated_at;
  for (const { after, ...entry } of entries) {
    const payload = { ...after, occurred_at: occurredAt, device_id: deviceId };
    recordActivity(store, { companyId, userId, ...entry, after: payload });
  }
}

const refusedEntry = ({ document_id, reason, message }: RowData): Entry => ({
  action: 'sync.document_rejected',
  table: 'sync_rejections',
  rowId: `${document_id}`,
  after: { reason, message },
});

type NameOf = (table: TableName, id: unknown) => unknown;

function entryOf(change: AppliedChange, nameOf: NameOf): Entry[] {
  const { table, id: rowId, before, after } = change;
  if (!after) return [];
  const subject = subjects[table];
  // Changes to built-in accounts, e.g. switching a group off, are not logged.
  if (subject) return table === 'accounts' && after.is_system === 1 ? [] : recordEntry(subject, change, after);
  switch (table) {
    case 'stock_transfers': {
      // Only the deletion of a transfer is logged here. The moved items have entries of their own.
      if (!before || before.deleted_at || !after.deleted_at) return [];
      const label = [after.from_branch_id, after.to_branch_id].map((id) => nameOf('branches', id)).join(' → ');
      return [{ action: 'stock_transfer.delete', table, rowId, after: { label } }];
    }
    case 'company_settings': {
      const changed = settingChanges(before, after);
      if (Object.keys(changed).length === 0) return [];
      return [{ action: 'setting.update', table, rowId, after: { label: after.key, changes: changed } }];
    }
    case 'invoices':
    case 'payments': {
      const state = (row: RowData | null) => JSON.stringify([row?.status, row?.revision, row?.deleted_at]);
      if (after.status === 'draft' || (before && state(before) === state(after))) return [];
      const document = loggedDocument(table, after);
      return [{ action: 'sync.document_applied', table, rowId, after: { label: after.number, document } }];
    }
    case 'item_images': {
      const verb = pictureVerb(before, after);
      const label = nameOf('items', after.item_id);
      return verb ? [{ action: `item.${verb}`, table: 'items', rowId: `${after.item_id}`, after: { label } }] : [];
    }
    case 'loyalty_ledger': {
      if (before || after.kind !== 'adjust') return [];
      const facts = { points: Number(after.points_c) / 100, note: after.note };
      const label = nameOf('parties', after.party_id);
      const about = { table: 'parties', rowId: `${after.party_id}` } as const;
      return [{ action: 'party.loyalty_adjust', ...about, after: { label, facts } }];
    }
    default:
      return [];
  }
}

/** The type, number and amount of a document or payment, and whether it was cancelled or deleted. */
const loggedDocument = (table: 'invoices' | 'payments', row: RowData) => ({
  type: table === 'invoices' ? row.doc_type : `payment_${row.kind}`,
  number: row.number,
  amount_minor: table === 'invoices' ? row.grand_total_minor : row.amount_minor,
  ...(row.deleted_at ? { ended: 'deleted' } : row.status === 'cancelled' && { ended: 'cancelled' }),
});

function recordEntry(subject: string, change: AppliedChange, after: RowData, more: FieldChanges = {}): Entry[] {
  const { table, id: rowId, before } = change;
  const { kind, amount_minor } = after;
  const transfer = table === 'cash_transfers' && { transfer: { kind, amount_minor } };
  const about = { table, rowId, after: { label: after.name ?? after.label ?? '', ...transfer } };
  if (!before) return [{ ...about, action: `${subject}.create` }];
  if (after.deleted_at && !before.deleted_at) return [{ ...about, action: `${subject}.delete` }];
  if (before.deleted_at && !after.deleted_at) return [{ ...about, action: `${subject}.restore` }];
  const changes = { ...columnChanges(before, after), ...more };
  if (Object.keys(changes).length === 0) return [];
  return [{ ...about, action: `${subject}.update`, before: { name: before.name }, after: { ...about.after, changes } }];
}

/** One entry for each tax group that changed, whether in its own row, in its rates or in both. */
function taxGroupEntries(store: Store, companyId: string, changes: readonly AppliedChange[]): Entry[] {
  const rates = taxGroupRates(store, companyId, changes);
  const groups = new Map(changes.filter(({ table }) => table === 'tax_groups').map((change) => [change.id, change]));
  return [...new Set([...groups.keys(), ...rates.keys()])].flatMap((id) => {
    const row = readRow(store, companyId, 'tax_groups', id);
    const change = groups.get(id) ?? { table: 'tax_groups', id, before: row, after: row };
    return row ? recordEntry('tax_group', change, row, rates.get(id)) : [];
  });
}

function pictureVerb(before: RowData | null, after: RowData): string | null {
  if (!before) return 'photo_add';
  if (after.deleted_at && !before.deleted_at) return 'photo_remove';
  return after.is_primary === 1 && before.is_primary !== 1 ? 'photo_main' : null;
}

/**
 * Changes of stock without a bill: opening stock, adjustments and transfers. There is one entry for each item and kind
 * of change, with the sum of its batches.
 */
function stockEntries(changes: readonly AppliedChange[], nameOf: NameOf): Entry[] {
  const moved = changes.flatMap(({ table, after }) => {
    if (!after) return [];
    if (table === 'stock_transfer_lines') {
      const qty = dec(after, 'unit_qty') ?? dec(after, 'qty');
      return [{ verb: 'transfer', itemId: after.item_id, qty, unit: text(after, 'unit_code') }];
    }
    const { source_type: verb, item_id: itemId } = after;
    return table === 'stock_movements' && (verb === 'opening' || verb === 'adjustment')
      ? [{ verb, itemId, qty: dec(after, 'qty_delta'), unit: '' }]
      : [];
  });
  const byItem = Map.groupBy(moved, ({ verb, itemId }) => `${verb} ${itemId}`);
  return [...byItem.values()].flatMap((moves) => {
    const [first] = moves;
    if (!first) return [];
    // Rounded, since one bottle of a six-pack is stored as 0.16666667.
    const total = Rounding.round(sum(moves.map(({ qty }) => qty ?? zero)), Rounding.line);
    const facts = { qty: `${total} ${first.unit}`.trim() };
    const after = { label: nameOf('items', first.itemId), facts };
    return { action: `stock.${first.verb}`, table: 'items', rowId: `${first.itemId}`, after } as const;
  });
}

/**
 * Logs a new, changed or removed opening balance. The former balance is read from the reversal of its journal entry.
 */
function openingEntries(changes: readonly AppliedChange[], nameOf: NameOf): Entry[] {
  const kindOf = (entry: AppliedChange) => `${entry.after?.source_type}`.replace(/_reversal$/, '');
  const posted = changes.filter(
    (change) => change.table === 'journal_entries' && Object.hasOwn(openings, kindOf(change)),
  );
  const last = posted.at(-1);
  const opening = last && openings[kindOf(last)];
  if (!opening || !last?.after) return [];
  const { source_id: rowId } = last.after;
  const isOpening = ({ after }: AppliedChange) => Object.hasOwn(openings, `${after?.source_type}`);
  const reversal = posted.findLast((entry) => !isOpening(entry));
  const sides = opening.subject === 'party' ? (['receivable', 'payable'] as const) : (['dr', 'cr'] as const);
  const facts = {
    ...openedWith(changes, isOpening(last) ? last : null, sides),
    ...(reversal && { was: openedWith(changes, reversal, [sides[1], sides[0]]) }),
  };
  const after = { label: nameOf(opening.table, rowId), facts };
  return [{ action: `${opening.subject}.opening`, table: opening.table, rowId: `${rowId}`, after }];
}

/** The amount of an opening balance, and its side, e.g. "receivable" for a party or "dr" for a bank account. */
function openedWith(
  changes: readonly AppliedChange[],
  entry: AppliedChange | null,
  [debit, credit]: readonly string[],
) {
  const line = changes.find(
    ({ after }) => entry && after?.entry_id === entry.id && after.account_code !== Accounts.openingEquity,
  );
  const owed = Number(line?.after?.debit_minor ?? 0);
  const amount = owed || Number(line?.after?.credit_minor ?? 0);
  return { amount_minor: amount, ...(amount > 0 && { side: owed > 0 ? debit : credit }) };
}
