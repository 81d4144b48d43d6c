import { expect, onTestFinished, test } from 'vitest';
import type { UploadOp } from '@/core/api/sync';
import { invoiceSettleSql } from '@/data/documents/settlement';
import { FinalizeException } from '@/data/finalizer/failures';
import { PartyInUseError } from '@/data/parties/partyRepository';
import type { TableName } from '@/data/schema/schema';
import { bookFaults, chequeFaults, isLive } from '@/data/testing/bookFaults';
import { documentInput, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { Dice } from '@/data/testing/dice';
import { ServerCopy } from '@/data/testing/serverCopy';
import { Shopkeeper } from '@/data/testing/shopkeeper';
import { seeded } from '@/domain/testing/seeded';
import { readPartyBalances } from '@/features/testing/partyBalances';
import { syncedTables } from '@/service/sync/uploadBody';
import { openTestShop, type TestShop } from '@/service/testing/testShop';
import { openPhones, type Phone } from './phones';

const minute = 60_000;
const owner = { orgId: shop.orgId, companyId: shop.companyId };
const traded: readonly TableName[] = [
  'invoices',
  'payments',
  'payment_allocations',
  'bill_links',
  'document_links',
  'cash_transfers',
  'stock_transfers',
];
/**
 * Customers without bills at first. One phone can therefore delete a customer whom another phone has already billed.
 */
const rareCustomers = ['passer 1', 'passer 2', 'passer 3', 'passer 4'];
const columns = [
  ['parties', shop.customer, 'phone'],
  ['parties', shop.customer, 'notes'],
  ['items', shop.soap, 'sale_price'],
  ['items', shop.soap, 'mrp'],
] as const;

/** One edit of a column. Each value is used only once, so the value in the end tells which edit has won. */
interface Edit {
  readonly column: (typeof columns)[number];
  readonly value: string;
  /** The value that the phone showed before the edit. */
  readonly replaced: unknown;
}

/** How often the phones sync: rarely, or all the time, even in the middle of their own work. */
type Network = 'rare' | 'steady';

interface Run {
  readonly seed: number;
  readonly steps: number;
  readonly network: Network;
}

async function trade(company: TestShop, phones: readonly Phone[], { seed, steps, network }: Run): Promise<Edit[]> {
  const dice = new Dice(seeded(seed));
  const edits: Edit[] = [];
  const copy = new ServerCopy();
  let partner: Shopkeeper | undefined;
  const counters = phones.map((phone) => {
    const { db, finalizer, repos } = phone;
    partner = new Shopkeeper(db, finalizer, copy, dice, partner);
    const rareCustomer = async () => {
      const activeCustomers = await db.getAll(
        "SELECT id FROM parties WHERE id LIKE 'passer%' AND deleted_at IS NULL ORDER BY id",
      );
      return dice.oneOf(activeCustomers)?.id as string | undefined;
    };
    const withRareCustomer = (work: (partyId: string) => Promise<unknown>) => () =>
      rareCustomer().then((id) => id && work(id));
    const actions = {
      ...partner.actions,
      async edit() {
        const column = dice.oneOf(columns);
        const [table, id, name] = column;
        const value = `${1000 + edits.length}`;
        const replaced = (await db.get(`SELECT ${name} FROM ${table} WHERE id = ?`, [id]))[name];
        await repos[table].save({ ...owner, id, fields: { [name]: value } });
        edits.push({ column, value, replaced });
      },
      deleteRareCustomer: withRareCustomer((id) => repos.parties.delete(id)),
      sellToRareCustomer: withRareCustomer((partyId) =>
        dice.chance(50)
          ? finalizer.finalizeNew(documentInput('sale', { partyId }))
          : finalizer.finalizePayment(paymentInput(500n, { partyId })),
      ),
    };
    return { phone, actions };
  });

  if (network === 'steady') for (const phone of phones) await phone.online();
  for (let step = 1; step <= steps; step += 1) {
    const { phone, actions } = dice.oneOf(counters);
    if (network === 'rare' && dice.chance(15)) await phone.sync();
    const often = [
      'sell',
      'offer',
      'convert',
      'convert',
      'pay',
      'pay',
      'amend',
      'setOff',
      'closeCheque',
      'edit',
    ] as const;
    const name = dice.oneOf([...(Object.keys(actions) as (keyof typeof actions)[]), ...often, ...often]);
    await copy.read(phone.db, traded);
    try {
      await actions[name]();
    } catch (error) {
      const isRefusal = error instanceof FinalizeException || error instanceof PartyInUseError;
      if (!isRefusal) throw new Error(`step ${step}, ${name}`, { cause: error });
    }
    if (step === Math.floor(steps / 2)) company.set('godown.block_negative_transfer', true);
  }
  // Each phone syncs twice. In the first round, a phone may undo changes that the service has refused, and the other
  // phones must receive that, too.
  for (const phone of [...phones, ...phones]) await (network === 'rare' ? phone.sync() : phone.inStep());
  return edits;
}

/** Returns the uploads that the service refused or lost without a notice on the phone. */
async function lostRows(company: TestShop, { db, deviceId, sent }: Phone): Promise<string[]> {
  const notices = new Set((await db.getAll('SELECT id FROM rejected_documents')).map(({ id }) => id));
  const noticed = company
    .rows('sync_rejections')
    .filter(({ id, data }) => data.device_id === deviceId && (notices.has(id) || notices.has(data.document_id)))
    .map(({ data }) => data.op_id);
  const isMissing = ({ op, table, row_id: id }: UploadOp) => {
    const row = company.row(table as TableName, id);
    const isTakenAway = row?.deleted_at && `${row.hlc}`.endsWith('service0');
    return op === 'PUT' && traded.includes(table as TableName) && (!row || isTakenAway);
  };
  return sent
    .filter(({ ops, refused }) => (refused || ops.some(isMissing)) && !ops.some(({ op_id }) => noticed.includes(op_id)))
    .map(({ ops }) => `vanished: ${ops.map(({ op, table }) => `${op} ${table}`)}`);
}

/**
 * Finds columns whose final value is wrong. The final value must come from one of the edits, and no later edit may have
 * replaced it.
 */
function editFaults(company: TestShop, edits: readonly Edit[]): string[] {
  return columns.flatMap((column) => {
    const [table, id, name] = column;
    const made = edits.filter((edit) => edit.column === column);
    const winner = made.find(({ value }) => value === company.row(table, id)?.[name]);
    const isReplaced = made.some(({ replaced }) => replaced === winner?.value);
    return made.length > 0 && (!winner || isReplaced) ? [`${name} is ${winner?.value}, not its last edit`] : [];
  });
}

function duplicates(keys: readonly string[], what: string): string[] {
  return keys.filter((key, index) => keys.indexOf(key) !== index).map((key) => `${what} ${key} is used twice`);
}

// KELVARA_RUNS="1 2 3" and KELVARA_STEPS=1000 make a longer run.
const seeds = (process.env.KELVARA_RUNS ?? '7').split(' ').map(Number);
const steps = Number(process.env.KELVARA_STEPS ?? 300);

test.each(seeds.flatMap((seed) => [[seed, 'rare'] as const, [seed, 'steady'] as const]))(
  'three phones end with the same valid data (seed %i, %s network)',
  { timeout: steps * 1000 },
  async (seed, network) => {
    const company = await openTestShop();
    for (const key of ['godown.enabled', 'loyalty.enabled']) company.set(key, true);
    for (const id of rareCustomers) company.write('parties', id, { name: id, kind: 'customer', is_active: 1 });
    const { phones, close } = await openPhones(company, [0, -2 * minute, 5 * minute]);
    onTestFinished(close);
    const edits = await trade(company, phones, { seed, steps, network });

    for (const { db } of phones) {
      for (const table of syncedTables) {
        const storedRows = await db.getAll(`SELECT id, data FROM ps_data__${table}`);
        const rows = new Map(storedRows.map(({ id, data }) => [id, JSON.parse(`${data}`)]));
        expect(rows, table).toEqual(new Map(company.rows(table).map(({ id, data }) => [id, data])));
      }
    }
    const { db } = phones[0] as Phone;
    const copy = new ServerCopy();
    await copy.read(db, syncedTables);
    const numbered = [...copy.rows('invoices'), ...copy.rows('payments')].filter(
      (row) => row.series_id && !row.deleted_at,
    );
    // Two phones may each have recorded a payment for the same bill. Both payments stay linked to the bill, so it may
    // be settled beyond its total.
    const mayBeOverpaid = copy
      .rows('payment_allocations')
      .filter((row) => isLive(row) && isLive(copy.row('invoices', `${row.invoice_id}`)))
      .map((row) => `bill ${row.invoice_id} is settled beyond its total`);
    const closings = copy.rows('cash_transfers').filter((row) => isLive(row) && row.cheque_source_id);
    expect([
      ...bookFaults(copy).filter((fault) => !mayBeOverpaid.includes(fault)),
      ...company.refusals().filter((refusal) => /^(permission_denied|posting_mismatch|duplicate_number)/.test(refusal)),
      ...(await chequeFaults(db, copy)),
      ...duplicates(
        numbered.map((row) => [row.firm_id, row.doc_type ?? row.kind, row.fy, row.number].join(' ')),
        'number',
      ),
      ...duplicates(
        closings.map((row) => `${row.cheque_source_id} ${row.cheque_row_id}`),
        'cheque',
      ),
      ...duplicates(
        copy.rows('document_links').flatMap((link) => (link.closes ? [`${link.source_id}`] : [])),
        'source',
      ),
      ...editFaults(company, edits),
      ...(await Promise.all(phones.map((phone) => lostRows(company, phone)))).flat(),
    ]).toEqual([]);

    // If two phones have each recorded a payment for one bill, the bill is overpaid until somebody moves the excess to
    // advance.
    const overpaid = await db.getAll(
      `SELECT i.id FROM invoices i WHERE i.status = 'finalized' AND i.deleted_at IS NULL AND ${invoiceSettleSql.over} > 0`,
    );
    for (const { id } of overpaid) await phones[0]?.finalizer.moveExtraToAdvance(`${id}`);
    for (const party of [shop.customer, shop.farCustomer, shop.supplier, shop.trader]) {
      const totals = await readPartyBalances(db, party, '2025-06-15');
      expect(new Set(Object.values(totals)), `${party}: ${Object.entries(totals)}`).toHaveLength(1);
    }
    const isTried = network === 'steady' || company.refusals().length > 0;
    expect(isTried, 'phones that never get in each other’s way show nothing').toBe(true);
  },
);
