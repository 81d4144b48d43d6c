import { beforeAll, describe, expect, test } from 'vitest';
import { isChangeRejection } from '@/data/rejections/payload';
import { tableColumns } from '@/data/schema/schema';
import { documentInput, line, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { Perm } from '@/domain/company/permissions';
import { hasPermission, roleOrder } from '@/domain/company/roles';
import { appTransactions, saveDocument } from '../../testing/appTransactions';
import { openTestDevice, type TestDevice } from '../../testing/testDevice';
import { openTestShop, type TestShop } from '../../testing/testShop';

const { trader: partyId } = shop;

import { syncedTables } from '../uploadBody';

async function openShop(): Promise<TestShop> {
  const company = await openTestShop();
  for (const key of ['godown.enabled', 'loyalty.enabled']) company.set(key, true);
  company.write('custom_field_defs', 'field', { label: 'Field', type: 'text' });
  company.write('item_code_series', 'codes', { prefix: 'ITM', next_number: 1 });
  return company;
}

let sent = 0;
const op = (kind: string, table: string, row_id: string, data: object) => ({
  op_id: `0:${sent++}`,
  table,
  op: kind,
  row_id,
  hlc: '1',
  data,
});
/** A change that the role may upload. */
const permitted = (role: string) =>
  op(
    'PUT',
    hasPermission(role, Perm.partiesWrite) ? 'parties' : hasPermission(role, Perm.itemsWrite) ? 'items' : 'ai_aliases',
    `row ${sent}`,
    {},
  );

describe('every transaction of the app', () => {
  const made: object[][] = [];
  beforeAll(async () => {
    const device = await openTestDevice(await openShop(), 'maker001');
    await device.pull();
    for (const [what, , work] of appTransactions) {
      await work(device);
      const queued = await device.queued();
      expect(queued, what).toHaveLength(1);
      made.push(...queued);
    }
  });

  test.each(roleOrder)(
    'is accepted from a %s with the permission, and otherwise refused, even beside a permitted row',
    async (role) => {
      const company = await openShop();
      const boss = await openTestDevice(company, 'boss0001');
      const member = await openTestDevice(company, 'member01', company.join('member', role));
      const verdict = async (device: TestDevice, ops: readonly object[]) =>
        (await device.send(ops)).body.rejected === 0 ? 'taken' : company.refusals().at(-1)?.split(' ')[0];
      const [verdicts, expected] = [new Map(), new Map()];
      for (const [index, [what, rights]] of appTransactions.entries()) {
        const ops = made[index] ?? [];
        const may = rights.some((right) => hasPermission(role, right));
        const alone = await verdict(member, ops);
        // The owner then uploads what the member was not allowed to upload, because later transactions build on it.
        verdicts.set(
          what,
          may ? [alone] : [alone, await verdict(member, [permitted(role), ...ops]), await verdict(boss, ops)],
        );
        expected.set(what, may ? ['taken'] : ['permission_denied', 'permission_denied', 'taken']);
      }
      expect(verdicts).toEqual(expected);
    },
    60_000,
  );
});

test('a user who may edit bills, but not receive payments, can still reduce the links of a bill that gets smaller', async () => {
  const company = await openShop();
  company.write('roles', 'checker', { permissions: JSON.stringify([Perm.salesAmend]), deleted_at: null });
  const boss = await openTestDevice(company, 'boss0001');
  const checker = await openTestDevice(company, 'member01', company.join('checker', 'custom'));
  company.write('company_members', 'checker', { custom_role_id: 'checker' });
  const sale = (qty: string, more = {}) => documentInput('sale', { lines: [line('plain', qty)], ...more });
  await boss.pull();
  await boss.finalizer.finalizePayment(paymentInput(23_600n));
  await boss.finalizer.finalizeNew(sale('2', { usesAdvance: true }), { id: 'sale' });
  await boss.push();
  await checker.pull();
  await checker.finalizer.amendInvoice('sale', sale('1', { paidUpToMinor: 11_800n }));
  await checker.push();
  expect([company.refusals(), company.rows('payment_allocations').map(({ data }) => data.amount_minor)]).toEqual([
    [],
    [11_800],
  ]);
});

describe('a row of each table', () => {
  /**
   * What each role may do with a single row. Bills, money and stock are only accepted as whole transactions, see above.
   */
  const may: Readonly<Record<string, Readonly<Record<string, string>>>> = {
    biller: {
      item_batches: 'added',
      item_serials: 'added',
      parties: 'added edited deleted',
      party_groups: 'added edited deleted',
      party_item_rates: 'added edited',
      payment_allocations: 'edited deleted',
      bill_links: 'edited deleted',
    },
    stock_keeper: {
      custom_field_values: 'added edited',
      item_batches: 'added',
      item_categories: 'added edited deleted',
      item_code_series: 'added',
      item_images: 'added edited deleted',
      item_serials: 'added',
      items: 'added edited deleted',
      categories: 'added edited deleted',
      party_item_rates: 'added edited',
      stock_transfers: 'added',
      unit_conversions: 'added',
      units: 'added edited deleted',
    },
    accountant: {
      ai_aliases: 'added edited deleted',
      ai_habits: 'added edited deleted',
      ai_preferences: 'added edited',
    },
  };

  test.each(Object.keys(may))(
    'can be changed by a %s only as in the app, alone and beside a permitted row',
    async (role) => {
      const company = await openShop();
      const device = await openTestDevice(company, 'member01', company.join('member', role));
      const found: Record<string, string> = {};
      for (const table of syncedTables) {
        const columns = [...tableColumns[table]].filter(
          (name) => !/_id$|^(kind|status|hlc|sync_status|updated_at)$/.test(name),
        );
        const changes: Record<string, (id: string) => object> = {
          added: (id) => op('PUT', table, `new ${id}`, {}),
          edited: (id) => op('PATCH', table, id, { [columns[0] ?? '']: '1' }),
          ...(columns.includes('deleted_at') && {
            deleted: (id: string) => op('PATCH', table, id, { deleted_at: '2025-06-15' }),
          }),
          erased: (id) => op('DELETE', table, id, {}),
        };
        const done = [];
        for (const [what, change] of Object.entries(changes)) {
          const verdicts = [];
          for (const beside of [[], [permitted(role)]]) {
            const id = `${what} ${beside.length}`;
            company.write(table, id, {});
            const rows = () => JSON.stringify([company.row(table, id), company.row(table, `new ${id}`)]);
            const before = rows();
            await device.send([...beside, change(id)]);
            verdicts.push(rows() !== before);
          }
          expect(verdicts[0], `${table} ${what}`).toBe(verdicts[1]);
          if (verdicts[0]) done.push(what);
        }
        if (done.length > 0) found[table] = done.join(' ');
      }
      expect(found).toEqual(may[role]);
    },
  );
});

describe('what the app never sends', () => {
  const entry = (source_type: string, source_id: string, credit = 300) => [
    op('PUT', 'journal_entries', 'entry', { source_type, source_id }),
    op('PUT', 'journal_lines', 'debit', { entry_id: 'entry', account_code: 'CASH', debit_minor: 300 }),
    op('PUT', 'journal_lines', 'credit', { entry_id: 'entry', account_code: 'SALES', credit_minor: credit }),
  ];
  const move = (source_type: string, source_id: string) =>
    op('PUT', 'stock_movements', 'move', { source_type, source_id, item_id: shop.soap, qty_delta: '5' });
  const points = (invoice_id: string | null) =>
    op('PUT', 'loyalty_ledger', 'points', { kind: 'earn', invoice_id, party_id: partyId, points_c: 500 });
  const bill = (doc_type: string, more: object = {}) =>
    op('PUT', 'invoices', 'new', { doc_type, status: 'finalized', ...more });
  const denied = 'permission_denied';
  type Ids = { entry: string; line: string };

  test.each<[string, string, (ids: Ids) => object[], string]>([
    ['accountant', 'an entry', () => entry('manual', 'x'), denied],
    ['accountant', 'stock', () => [move('adjustment', 'x')], denied],
    ['accountant', 'points', () => [points(null)], denied],
    ['biller', 'an entry for a bill on file', () => entry('invoice', 'sale'), denied],
    ['biller', 'a reversal of a bill on file', () => [bill('sale'), ...entry('reversal', 'sale')], denied],
    ['biller', 'points for a bill on file', () => [bill('sale'), points('sale')], denied],
    ['biller', 'cash as the opening of a party', () => entry('party_opening', partyId), 'posting_mismatch'],
    ['biller', 'postings of a draft', () => [bill('sale', { status: 'draft' }), ...entry('invoice', 'new')], denied],
    [
      'biller',
      'a new bill that it then cancels',
      () => [bill('sale'), op('PATCH', 'invoices', 'new', { status: 'cancelled' })],
      denied,
    ],
    ['biller', 'a bill that is cancelled from the start', () => [bill('sale', { status: 'cancelled' })], denied],
    ['salesman', 'stock moved by an estimate', () => [bill('estimate'), move('invoice', 'new')], denied],
    ['owner', 'an entry that does not balance', () => entry('manual', 'x', 299), 'posting_mismatch'],
    [
      'owner',
      'further lines of a posted entry',
      (ids) => [op('PUT', 'journal_lines', 'more', { entry_id: ids.entry })],
      'validation_failed',
    ],
    [
      'owner',
      'lines of a locked bill behind a deletion',
      (ids) => [
        op('DELETE', 'invoices', 'sale', { revision: 2 }),
        op('PATCH', 'invoice_lines', ids.line, { qty: '9' }),
      ],
      denied,
    ],
    [
      'owner',
      'a counter that is no number',
      () => [op('PUT', 'number_series', 's', { next_number: 'x' }), bill('sale', { number: 'NaN', series_id: 's' })],
      'validation_failed',
    ],
  ])('is refused from a %s: %s', async (role, _, ops, reason) => {
    const company = await openShop();
    const device = await openTestDevice(company, 'member01', company.join('member', role));
    const boss = await openTestDevice(company, 'boss0001');
    await boss.pull();
    await saveDocument('sale', 'sale')(boss);
    await boss.push();
    company.set('tax.lock_before', '2025-07-01');
    const books = () =>
      (
        ['invoices', 'invoice_lines', 'journal_lines', 'stock_movements', 'loyalty_ledger', 'number_series'] as const
      ).map(company.rows);
    const before = books();
    const ids = { entry: `${company.rows('journal_entries')[0]?.id}`, line: `${company.rows('invoice_lines')[0]?.id}` };
    await device.send([permitted(role), ...ops(ids)]);
    expect(company.rows('sync_rejections').map(({ data }) => data.reason)).toEqual([reason]);
    expect(books()).toEqual(before);
  });

  test('does not harm a device when another member has signed in with its id', async () => {
    const company = await openShop();
    const boss = await openTestDevice(company, 'boss0001');
    await boss.pull();
    await saveDocument('sale', 'sale')(boss);
    await boss.push();
    const impostor = await openTestDevice(company, 'boss0001', company.join('accountant'));
    await impostor.send([op('PUT', 'invoices', 'sale', { doc_type: 'sale' })]);
    await impostor.send([op('PUT', 'payments', 'sale', {})]);
    await impostor.send([op('PUT', 'items', 'CASH', {}), op('PUT', 'payments', 'never on the device', {})]);

    const notices = company.rows('sync_rejections').filter(({ data }) => data.document_id === 'sale');
    expect(notices.map(({ data }) => isChangeRejection(`${data.payload}`))).toEqual([true, true]);
    await saveDocument('next', 'sale', { paymentMode: 'cash' })(boss);
    expect(await boss.push()).toMatchObject([{ rejected: 0 }]);
  });
});
