import { request } from 'node:http';
import { setImmediate as otherEvents } from 'node:timers/promises';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Machines } from '@/scripts/rig/processes';
import { type CompanyRow, readRows, writeRows } from '@/service/store/companyRows';
import { Store } from '@/service/store/store';

const machines = new Machines();
let url = '';
let store: Store;
let log: () => string;

interface Call {
  readonly body?: unknown;
  readonly token?: string;
  readonly companyId?: string;
}

async function call(method: string, path: string, { body, token, companyId }: Call = {}) {
  const response = await fetch(`${url}/v1${path}`, {
    method,
    headers: {
      ...(token && { Authorization: `Bearer ${token}` }),
      ...(companyId && { 'X-Company-Id': companyId }),
    },
    ...(body !== undefined && { body: JSON.stringify(body) }),
  });
  const text = await response.text();
  return { status: response.status, ...(text && JSON.parse(text)) };
}

const deviceOf = (device_id: string) => ({ device_id, platform: 'web', name: device_id });
const password = 'a long password';

async function openShop(name: string) {
  const email = `${name}@example.in`;
  const account = { email, password, name, account_type: 'seller', device: deviceOf(name) };
  const { access_token: token } = await call('POST', '/auth/signup', { body: account });
  const { id: org } = await call('POST', '/orgs', { token, body: { name } });
  const company = { name, state_code: '27', gst_registration: 'unregistered' };
  const { id: companyId } = await call('POST', `/orgs/${org}/companies`, { token, body: company });
  const firm = readRows(store, companyId, 'firms')[0]?.id ?? '';
  let sent = 0;
  const upload = async (ops: readonly object[], as = token, device_id = name) => {
    const stamped = ops.map((op, at) => ({ op_id: `${sent}:${at}`, op: 'PUT', hlc: '1', ...op }));
    sent += 1;
    return call('POST', '/sync/upload', { token: as, companyId, body: { device_id, ops: stamped } });
  };
  const reason = () => readRows(store, companyId, 'sync_rejections').at(-1)?.data.reason;
  const nextNumber = (as = token, device_id = name) =>
    call('POST', `/companies/${companyId}/series/next`, {
      token: as,
      body: { device_id, firm_id: firm, doc_type: 'sale', fy: '25-26', prefix: 'INV' },
    });
  const write = (rows: CompanyRow[]) => writeRows(store, companyId, rows);
  return { email, token, companyId, firm, upload, reason, nextNumber, write };
}
type Shop = Awaited<ReturnType<typeof openShop>>;

let asha: Shop;
let bina: Shop;

beforeAll(async () => {
  const service = await machines.startService();
  url = service.url;
  log = service.log;
  store = new Store(service.file);
  [asha, bina] = [await openShop('asha'), await openShop('bina')];
});
afterAll(async () => {
  store?.close();
  await machines.end();
});

const dated = { doc_date: '2025-06-15', fy: '25-26', status: 'finalized' };

/** Bina saves one bill after another until the work is done. Returns the result of the work, and her longest wait. */
async function whileBilling<T>(work: Promise<T>): Promise<{ result: T; slowestMs: number }> {
  let working = true;
  const done = work.finally(() => {
    working = false;
  });
  let slowestMs = 0;
  do {
    const startMs = performance.now();
    const { number, series_id } = await bina.nextNumber();
    const row = { doc_type: 'sale', firm_id: bina.firm, number, series_id, ...dated };
    const answer = await bina.upload([{ table: 'invoices', row_id: `bill ${number}`, data: row }]);
    expect(answer).toMatchObject({ applied: 1, rejected: 0 });
    slowestMs = Math.max(slowestMs, performance.now() - startMs);
  } while (working);
  return { result: await done, slowestMs };
}

const row = (table: string, row_id: string, data: object, op = 'PUT') => ({ table, row_id, data, op });
const count = (answers: readonly unknown[]) =>
  Object.fromEntries([...Map.groupBy(answers, String)].map(([answer, all]) => [answer, all.length]));
/** "taken" if the service accepted an upload, otherwise the reason for the refusal. */
const outcome = async (shop: Shop, ops: readonly object[]) =>
  (await shop.upload(ops)).rejected === 0 ? 'taken' : shop.reason();

/**
 * Sends up to 63 MB of a request body, but never its end. Returns the status if the service answers meanwhile, 0 if the
 * connection breaks, and null otherwise.
 */
async function sendHalf({ token, companyId }: Shop): Promise<number | null> {
  const headers = { Authorization: `Bearer ${token}`, 'X-Company-Id': companyId, 'Transfer-Encoding': 'chunked' };
  const sending = request(`${url}/v1/sync/upload`, { method: 'POST', headers });
  const answered = new Promise<number>((resolve) => {
    sending.on('response', ({ statusCode = 0 }) => resolve(statusCode)).on('error', () => resolve(0));
  });
  const part = Buffer.alloc(1024 * 1024, 'x');
  const sent = () => new Promise<null>((resolve) => void sending.write(part, () => resolve(null)));
  let answer: number | null = null;
  for (let parts = 0; parts < 63 && answer === null; parts += 1) answer = await Promise.race([answered, sent()]);
  setTimeout(() => sending.destroy(), 2000);
  return answer;
}

/** Downloads a company to its first complete checkpoint, as a new device does. */
async function download(token: string, client_id: string): Promise<string> {
  const headers = { Authorization: `Token ${token}` };
  const response = await fetch(`${url}/sync/stream`, {
    method: 'POST',
    headers,
    body: JSON.stringify({ client_id, buckets: [] }),
  });
  const reader = response.body?.getReader();
  for (let end = ''; ; ) {
    const { done, value } = (await reader?.read()) ?? { done: true };
    // The network can split the last line between two chunks.
    end = (end + Buffer.from(value?.slice(-300) ?? []).toString()).slice(-300);
    if (!done && !end.includes('"checkpoint_complete"')) continue;
    await reader?.cancel();
    return done ? 'broken off' : 'whole';
  }
}

const many = <T>(length: number, make: (n: number) => T) => Array.from({ length }, (_, n) => make(n));

/**
 * Large, faulty or hostile requests, each with its expected result. Another shop must still be able to bill meanwhile.
 */
const attacks: readonly (readonly [what: string, attack: () => Promise<unknown>, answer: unknown])[] = [
  [
    'a counter beyond all numbers',
    async () => {
      const { series_id } = await asha.nextNumber();
      const sent = await outcome(asha, [row('number_series', series_id, { next_number: 2 ** 53 - 1 }, 'PATCH')]);
      // Sorted below, because the three requests run at the same time and can get their numbers in any order.
      const numbers = await Promise.all([1, 2, 3].map(async () => (await asha.nextNumber()).number));
      return [sent, ...numbers.sort()];
    },
    ['series_mismatch', 'INV2', 'INV3', 'INV4'],
  ],
  [
    'a new member whose email address a stranger has registered',
    async () => {
      const member = { email: bina.email, name: 'Bina', password, role: 'accountant' };
      return (await call('POST', `/companies/${asha.companyId}/members`, { token: asha.token, body: member })).code;
    },
    'EMAIL_TAKEN',
  ],
  [
    '6,000 links between one payment and one bill',
    async () => {
      const about = { firm_id: asha.firm, party_id: 'ravi', ...dated };
      await asha.upload([row('invoices', 'bill', { doc_type: 'sale', payment_mode: 'credit', ...about })]);
      const link = { payment_id: 'money', invoice_id: 'bill', amount_minor: 1 };
      const payment = row('payments', 'money', {
        kind: 'in',
        mode: 'cash',
        firm_id: asha.firm,
        party_id: 'ravi',
        pay_date: dated.doc_date,
        status: 'finalized',
      });
      const linksOutcome = await outcome(asha, [
        payment,
        ...many(6000, (n) => row('payment_allocations', `link ${n}`, link)),
      ]);
      return [linksOutcome, asha.reason()];
    },
    ['taken', 'over_allocated'],
  ],
  [
    '45 uploads that never end',
    async () => (await Promise.all(many(45, () => sendHalf(asha)))).filter((answer) => answer === 429).length > 40,
    true,
  ],
  [
    '50 first downloads at once',
    async () => {
      const body = { company_id: asha.companyId, device_id: 'asha' };
      const { token } = await call('POST', '/sync/token', { token: asha.token, body });
      return count(await Promise.all(many(50, (n) => download(token, `client ${n}`))));
    },
    { whole: 50 },
  ],
  [
    'a transfer of 100 lines in a large shop',
    async () => {
      const moved = { branch_id: 'main', source_type: 'opening', moved_at: '2025-06-15T00:00:00.000Z' };
      const stock = many(20_000, (n): CompanyRow => {
        const item_id = `item ${n % 100}`;
        return {
          table: 'stock_movements',
          id: `move ${n}`,
          data: { ...moved, item_id, source_id: item_id, qty_delta: '1' },
        };
      });
      const settings = ['godown.enabled', 'godown.block_negative_transfer'].map(
        (key): CompanyRow => ({ table: 'company_settings', id: key, data: { key, value: 'true' } }),
      );
      while (stock.length > 0) {
        asha.write(stock.splice(-1000));
        // Lets Node notice connections that the service has closed. Otherwise the next request could use one of them.
        await otherEvents();
      }
      asha.write(settings);
      const transfer = { transfer_date: '2025-06-15', from_branch_id: 'main', to_branch_id: 'store' };
      const lines = many(100, (n) => {
        const [item_id, qty] = [`item ${n}`, n === 99 ? '201' : '1'];
        const move = { ...moved, source_type: 'transfer', source_id: 'goods', item_id };
        return [
          row('stock_transfer_lines', `line ${n}`, { transfer_id: 'goods', item_id, qty }),
          row('stock_movements', `out ${n}`, { ...move, qty_delta: `-${qty}` }),
          row('stock_movements', `in ${n}`, { ...move, branch_id: 'store', qty_delta: qty }),
        ];
      });
      return outcome(asha, [row('stock_transfers', 'goods', transfer), ...lines.flat()]);
    },
    'stock_short',
  ],
  [
    '10,000 items, each with a code',
    () =>
      outcome(
        asha,
        many(10_000, (n) => row('items', `coded ${n}`, { sku: `C${n}` })),
      ),
    'taken',
  ],
  [
    'a bill over 0 that also posts money out of the bank',
    () => {
      const entry = { source_type: 'invoice', source_id: 'cheap', entry_date: dated.doc_date };
      return outcome(asha, [
        row('invoices', 'cheap', { doc_type: 'sale', firm_id: asha.firm, ...dated }),
        row('journal_entries', 'entry', entry),
        row('journal_lines', 'cash', { entry_id: 'entry', account_code: 'CASH', debit_minor: 5_000_000 }),
        row('journal_lines', 'bank', { entry_id: 'entry', account_code: 'BANK', credit_minor: 5_000_000 }),
      ]);
    },
    'posting_mismatch',
  ],
  [
    'a bill that makes the totals of the cash book too large to compute',
    () => {
      const entry = { source_type: 'invoice', source_id: 'swollen', entry_date: dated.doc_date };
      const cash = { entry_id: 'swell', account_code: 'CASH' };
      return outcome(asha, [
        row('invoices', 'swollen', { doc_type: 'sale', firm_id: asha.firm, ...dated }),
        row('journal_entries', 'swell', entry),
        ...many(1030, (n) => [
          row('journal_lines', `up ${n}`, { ...cash, debit_minor: Number.MAX_SAFE_INTEGER }),
          row('journal_lines', `down ${n}`, { ...cash, credit_minor: Number.MAX_SAFE_INTEGER }),
        ]).flat(),
      ]);
    },
    'posting_mismatch',
  ],
  [
    '4,500 returns of one sale',
    async () => {
      const trade = { firm_id: asha.firm, branch_id: 'main', party_id: 'ravi', payment_mode: 'credit', ...dated };
      const moved = { branch_id: 'main', item_id: 'pen', source_type: 'invoice', moved_at: '2025-06-15T00:00:00.000Z' };
      const bill = (id: string, qty: number, more: object) => [
        row('invoices', id, { ...trade, ...more }),
        row('invoice_lines', `${id} line`, { invoice_id: id, item_id: 'pen', qty: `${qty}`, base_qty: `${qty}` }),
        row('stock_movements', `${id} move`, {
          ...moved,
          source_id: id,
          qty_delta: `${'ref_invoice_id' in more ? qty : -qty}`,
        }),
      ];
      const sold = await outcome(asha, bill('sold', 4500, { doc_type: 'sale' }));
      const returned = (id: string) => bill(id, 1, { doc_type: 'credit_note', ref_invoice_id: 'sold' });
      const returnsOutcome = await outcome(asha, many(4500, (n) => returned(`back ${n}`)).flat());
      return [sold, returnsOutcome, await outcome(asha, returned('one more'))];
    },
    ['taken', 'taken', 'already_returned'],
  ],
  [
    '4,000 edits of one list of addresses',
    async () => {
      await asha.upload([row('parties', 'ravi', { name: 'Ravi' })]);
      const list = (n: number) => JSON.stringify([{ line1: `Yard ${n}` }]);
      return outcome(
        asha,
        many(4000, (n) => row('parties', 'ravi', { shipping_addresses: list(n) }, 'PATCH')),
      );
    },
    'taken',
  ],
  [
    'a deletion that only devices would apply',
    async () => {
      await asha.upload([row('items', 'half', { name: 'Half', deleted_at: '' })]);
      return readRows(store, asha.companyId, 'items').find(({ id }) => id === 'half')?.data.deleted_at;
    },
    null,
  ],
  [
    'a price that is not a number',
    () => outcome(asha, [row('items', 'soap', { sale_price: 'much' })]),
    'validation_failed',
  ],
  [
    'a renamed batch',
    async () => {
      await asha.upload([row('item_batches', 'batch', { batch_no: 'B1' })]);
      return outcome(asha, [row('item_batches', 'batch', { batch_no: 'B2' }, 'PATCH')]);
    },
    'permission_denied',
  ],
  [
    'an accountant who signs in under the name of the billing device',
    async () => {
      const device = deviceOf('asha');
      const [email, role] = ['dev@example.in', 'accountant'];
      await call('POST', `/companies/${asha.companyId}/members`, {
        token: asha.token,
        body: { email, name: 'Dev', password, role },
      });
      const dev = await call('POST', '/auth/login', { body: { email, password, device } });
      const body = { company_id: asha.companyId, device_id: 'asha' };
      const { token } = await call('POST', '/sync/token', { token: dev.access_token, body });
      const phone = await call('POST', '/auth/login', {
        body: { email: asha.email, password, device: deviceOf('phone') },
      });
      await asha.nextNumber(phone.access_token, 'phone');
      await fetch(`${url}/write-checkpoint2.json`, { headers: { Authorization: `Token ${token}` } });
      return (await asha.nextNumber(phone.access_token, 'phone')).result;
    },
    'offline_series',
  ],
  [
    '300 sign-ins for addresses that were made up',
    async () => {
      const login = async (email: string, device: string) =>
        (await call('POST', '/auth/login', { body: { email, password, device: deviceOf(device) } })).code ??
        'signed in';
      const strangers = many(300, (n) => login(`made-up-${n}@example.in`, 'stranger'));
      const startMs = performance.now();
      const owner = await login(asha.email, 'asha');
      const isSoon = performance.now() - startMs < patienceMs;
      return [owner, isSoon, Object.keys(count(await Promise.all(strangers))).sort()];
    },
    ['signed in', true, ['INVALID_CREDENTIALS', 'TOO_MANY_ATTEMPTS']],
  ],
];

/**
 * The longest wait that is accepted. It is much longer than a usual wait, because the machine may be busy with other
 * tests.
 */
const patienceMs = 10_000;

test.each(attacks)('one shop can still bill while another sends %s', async (_, attack, answer) => {
  const { result, slowestMs } = await whileBilling(attack());
  expect(result).toEqual(answer);
  expect(slowestMs).toBeLessThan(patienceMs);
});

test('a user who was locked out by wrong passwords can sign in with a new password that a reset code has set', async () => {
  const { email } = await openShop('chitra');
  const login = async (given: string) =>
    (await call('POST', '/auth/login', { body: { email, password: given, device: deviceOf('chitra') } })).code;
  for (let guess = 0; guess < 5; guess += 1) await login('a wrong password');
  expect(await login(password)).toBe('ACCOUNT_LOCKED');
  await call('POST', '/auth/password/forgot', { body: { email } });
  await expect.poll(log).toContain(email);
  const [, code] = new RegExp(`${email} is (\\d{6})`).exec(log()) ?? [];
  await call('POST', '/auth/password/reset', { body: { email, code, password: 'a new password' } });
  expect(await login('a new password')).toBeUndefined();
});

test("a shop's first charge is kept when another device adds two without knowing of it", async () => {
  const esha = await openShop('esha');
  const office = await call('POST', '/auth/login', {
    body: { email: esha.email, password, device: deviceOf('office') },
  });
  const charges = (...names: string[]) => ({
    key: 'sale.charges',
    value: JSON.stringify(JSON.stringify(names.map((name) => ({ name })))),
  });
  const save = (id: string, names: string[], op: string, device: 'esha' | 'office') =>
    esha.upload(
      [row('company_settings', id, charges(...names), op)],
      device === 'office' ? office.access_token : esha.token,
      device,
    );
  await save('first', ['Packing'], 'PUT', 'esha');
  await save('second', ['Freight'], 'PUT', 'office');
  await save('second', ['Freight', 'Loading'], 'PATCH', 'office');
  const stored = readRows(store, esha.companyId, 'company_settings').filter(({ data }) => data.key === 'sale.charges');
  const names = ({ data }: CompanyRow) =>
    JSON.parse(JSON.parse(`${data.value}`)).map(({ name }: { name: string }) => name);
  expect(stored.map((one) => names(one).sort())).toEqual(Array(2).fill(['Freight', 'Loading', 'Packing']));
});
