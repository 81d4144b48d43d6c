/*
 * Tests the Tally routes from a sale on a device to the XML that arrives at a local HTTP server. A
 * shop is opened with the server's address in its settings, a device makes sales and pushes them
 * to the service, and the service then calls the server. One kind of server keeps names and
 * voucher ids like Tally; others refuse, stall or answer with something else. The servers record
 * the requests that they hear, so the tests can check what was sent and also that nothing was
 * sent.
 */
import { createServer, type IncomingHttpHeaders, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test } from 'vitest';
import type { DocumentInput, LineInput } from '@/data/finalizer/documents/documentInput';
import { toDecimal } from '@/domain/money/decimal';
import { readRows, writeRows } from '../store/companyRows';
import { openTestCompany } from '../testing/testCompany';
import { openTestDevice } from '../testing/testDevice';
import { callTally, tallyAddress } from './callTally';
import { attributeOf, readXml } from './readXml';

/**
 * Starts a server on a free port of this PC, chosen by the system because the port is 0. It is
 * closed when the calling test ends.
 */
async function listen(answer: (body: string, response: ServerResponse) => void) {
  const heard: { body: string; headers: IncomingHttpHeaders }[] = [];
  const server = createServer(async (request, response) => {
    const body = Buffer.concat(await request.toArray()).toString();
    // Recorded before the answer, so a request counts even if its answer breaks off or never ends.
    heard.push({ body, headers: request.headers });
    answer(body, response);
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => {
    // Closing alone only stops new connections. Those with an unfinished answer must be cut off as
    // well.
    server.close().closeAllConnections();
  });
  return { url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`, heard };
}

/**
 * Text that cannot be read as XML gives an empty list, so a check for certain elements then fails.
 */
const elementsOf = (xml: string, name: string) => (readXml(xml) ?? []).filter((element) => element.name === name);

/** The texts of some child elements, for each element with this name. */
function tableOf(xml: string, name: string, ...columns: string[]) {
  // Rows and cells must come from the same reading, because a cell is matched to its row by object
  // identity. Only direct children match, and a missing one gives undefined.
  const all = readXml(xml) ?? [];
  const rows = all.filter((element) => element.name === name);
  return rows.map((row) =>
    columns.map((column) => all.find((cell) => cell.parent === row && cell.name === column)?.text),
  );
}

/** A simulated Tally that stores the names and vouchers that it receives. */
function openTally() {
  // The names are kept in escaped form, since they are cut out of requests and put into replies as
  // they are. SALES is in capitals to show that the shop's "Sales" ledger counts as present.
  const names: Record<string, string[]> = { COMPANY: ['Asha &amp; Co'], LEDGER: ['SALES'], UNIT: [], STOCKITEM: [] };
  const vouchers = new Set<string>();
  return listen((body, response) => {
    // A list request has two TYPE elements: "Collection" in the header and the record type in the
    // body, so the last one counts. Imports have none and go on below.
    const type = elementsOf(body, 'TYPE').at(-1)?.text.toUpperCase();
    if (type) {
      // The NAME child holds only a control character, so the name has to be read from the
      // attribute.
      const listed = names[type]?.map((name) => `<${type} NAME="${name}" RESERVEDNAME=""><NAME>&#4;</NAME></${type}>`);
      // This element has the same name as a list record but holds a number. It must not turn up
      // among the names.
      const info = `<DESC><CMPINFO><${type}>7</${type}></CMPINFO></DESC>`;
      return response.end(
        `<ENVELOPE><BODY>${info}<DATA><COLLECTION>${listed?.join('\r\n')}</COLLECTION></DATA></BODY></ENVELOPE>`,
      );
    }
    const masters = [...body.matchAll(/<(LEDGER|UNIT|STOCKITEM) NAME="([^"]*)"/g)];
    // Names are remembered, so a later push finds them in the lists and creates no masters.
    for (const [, kind = '', name = ''] of masters) names[kind]?.push(name);
    const ids = elementsOf(body, 'VOUCHER').map((voucher) => attributeOf(voucher, 'REMOTEID'));
    // Counted before the ids are stored, or else each voucher would count as altered the first
    // time.
    const altered = ids.filter((id) => vouchers.has(id)).length;
    for (const id of ids) vouchers.add(id);
    // A repeated voucher gives 0 + 1 - 1 = 0 created and 1 altered.
    const created = masters.length + ids.length - altered;
    response.end(`<RESPONSE><CREATED>${created}</CREATED><ALTERED>${altered}</ALTERED><ERRORS>0</ERRORS></RESPONSE>`);
  });
}

const line = (itemId: string, qty: string, unitPrice: string, more: Partial<LineInput> = {}): LineInput => ({
  itemId,
  qty: toDecimal(qty),
  unitPrice: toDecimal(unitPrice),
  gstRate: toDecimal('18'),
  ...more,
});

/**
 * Opens a company with a buyer, a bank account, two goods and a service, and a device that has
 * already made one sale. Tally is turned on with the given address.
 */
async function openShop(url: string) {
  const company = await openTestCompany();
  const { store, companyId, service, token } = company;
  const unit = (code: string) => readRows(store, companyId, 'units').find(({ data }) => data.code === code)?.id ?? '';
  const firmId = readRows(store, companyId, 'firms')[0]?.id ?? '';
  // The buyer's state is the one in the firm's GSTIN, 27, so the tax is split into CGST and SGST.
  const buyer = { kind: 'customer', state_code: '27', gst_type: 'regular', gstin: '27AAPFU0939F1ZV' };
  // The names contain markup signs, quotes and a control character, to test escaping and cleaning
  // on the way to Tally.
  writeRows(store, companyId, [
    { table: 'firms', id: firmId, data: { gst_registration: 'regular', gstin: '27ABCDE1234F1Z0' } },
    { table: 'parties', id: 'rk', data: { ...buyer, name: 'R&K <Traders>' } },
    { table: 'bank_accounts', id: 'bank', data: { name: 'Current' } },
    { table: 'items', id: 'pen', data: { kind: 'goods', name: `"Raju's"\u0007 pen`, unit_id: unit('PCS') } },
    { table: 'items', id: 'cup', data: { kind: 'goods', name: 'Cup', unit_id: unit('BOX') } },
    { table: 'items', id: 'repair', data: { kind: 'service', name: 'Repair' } },
  ]);
  // The setting's name is also the row's id, so setting it again writes to the same row. Values
  // are stored as JSON.
  const set = (values: Record<string, unknown>) =>
    writeRows(
      store,
      companyId,
      Object.entries(values).map(([name, value]) => ({
        table: 'company_settings',
        id: name,
        data: { key: `tally.${name}`, value: JSON.stringify(value) },
      })),
    );
  set({ enabled: true, url });
  const device = await openTestDevice(company, 'counter1');
  await device.pull();
  // By default 2 pens at 500 on credit: 1000 plus 18% tax makes 1180.
  const bill = (more: Partial<DocumentInput> = {}) =>
    device.bill({ partyId: 'rk', paymentMode: 'credit', lines: [line('pen', '2', '500')], ...more });

  // The sale is finalized on the device and reaches the service only with the push, so both must
  // be done before its id is used in a route.
  async function sell(more: Partial<DocumentInput> = {}) {
    const { invoiceId } = await device.finalizer.finalizeNew(bill(more));
    await device.push();
    return invoiceId;
  }
  async function file(sale: string, part: string) {
    const path = `/v1/companies/${companyId}/tally/sales/${sale}/xml?part=${part}`;
    return (await service.app.request(path, { headers: { Authorization: `Bearer ${token}` } })).text();
  }
  const push = (sale: string, as?: string) => company.post(`tally/sales/${sale}/push`, undefined, as);
  return { ...company, device, set, bill, sell, file, push, sale: await sell() };
}

const entry = ['LEDGERNAME', 'ISDEEMEDPOSITIVE', 'AMOUNT'];
const goods = ['STOCKITEMNAME', 'RATE', 'AMOUNT', 'BILLEDQTY', 'ACTUALQTY'];
/**
 * Debits are negative and deemed positive. This row and those below add up to 0: -1180 + 1000 + 90
 * + 90.
 */
const buyer = ['R&K <Traders>', 'Yes', '-1180.00'];
const sales = ['Sales', 'No', '1000.00'];
const taxes = [
  ['Output CGST', 'No', '90.00'],
  ['Output SGST', 'No', '90.00'],
];

test('a sale is created with the masters that Tally lacks, and altered by a second push', async () => {
  const tally = await openTally();
  const { push, sale, set, file } = await openShop(tally.url);
  // The server also hears the list requests, which have to be left out here.
  const imports = () => tally.heard.map(({ body }) => body).filter((body) => body.includes('Import Data'));

  // The five masters are three ledgers, one unit and one item. The sales ledger is not among them,
  // as Tally already has it in capitals.
  expect((await push(sale)).body).toMatchObject({ masters: { created: 5 }, voucher: { created: 1, altered: 0 } });
  const [masters = '', voucher = ''] = imports();
  expect(tableOf(masters, 'LEDGER', 'NAME', 'PARENT', 'PARTYGSTIN')).toEqual([
    ['R&K <Traders>', 'Sundry Debtors', '27AAPFU0939F1ZV'],
    ['Output CGST', 'Duties & Taxes', undefined],
    ['Output SGST', 'Duties & Taxes', undefined],
  ]);
  expect(masters).toContain('<LEDGER NAME="R&amp;K &lt;Traders&gt;" ACTION="Create">');
  // The unit must come before the item that uses it. The control character in the item's name is
  // gone.
  expect(masters).toMatch(/<UNIT NAME="PCS".*<STOCKITEM NAME="&quot;Raju&apos;s&quot; pen"/);
  expect(tableOf(voucher, 'VOUCHER', 'DATE', 'PARTYLEDGERNAME', 'ISINVOICE')).toEqual([['20260615', buyer[0], 'Yes']]);
  // The sales ledger is missing here, because the item's allocation of 1000 has brought its sum to
  // 0. It appears only inside the inventory entry.
  expect(tableOf(voucher, 'LEDGERENTRIES.LIST', ...entry)).toEqual([buyer, ...taxes]);
  expect(tableOf(voucher, 'ACCOUNTINGALLOCATIONS.LIST', ...entry)).toEqual([sales]);
  expect(tableOf(voucher, 'ALLINVENTORYENTRIES.LIST', ...goods)).toEqual([
    [`"Raju's" pen`, '500.00/PCS', '1000.00', '2 PCS', '2 PCS'],
  ]);
  // These are the lists and the two imports. The comparison is exact, so any additional header
  // sent to Tally fails the test.
  expect(tally.heard.map(({ headers }) => Object.keys(headers).sort().join())).toEqual(
    Array(5).fill('connection,content-length,content-type,host'),
  );

  // Without items, the whole sales value has to return to the ledger entries.
  set({ with_items: false, company: 'Asha & Co' });
  expect((await push(sale)).body).toMatchObject({ masters: { created: 0 }, voucher: { created: 0, altered: 1 } });
  const [secondVoucher = '', ...furtherImports] = imports().slice(2);
  // Tally now has all the names, so the second push imports nothing but the voucher.
  expect(furtherImports).toEqual([]);
  expect(tableOf(secondVoucher, 'ALLLEDGERENTRIES.LIST', ...entry)).toEqual([buyer, sales, ...taxes]);
  expect(tableOf(secondVoucher, 'STATICVARIABLES', 'SVCURRENTCOMPANY')).toEqual([['Asha & Co']]);
  expect(secondVoucher).not.toMatch(/INVENTORY|ISINVOICE/);
  expect(await file(sale, 'voucher')).toBe(secondVoucher);
  // The file is made without asking Tally, so it also contains the sales ledger, which the push
  // left out.
  expect(elementsOf(await file(sale, 'masters'), 'LEDGER')).toHaveLength(4);
});

test('an amended sale is sent in its current state: goods in their base unit, all else in its ledger', async () => {
  const { device, bill, sale, set, file } = await openShop('');
  set({ sales_ledger: 'GST Sales', voucher_type: 'Counter Sale' });
  // With 12 pieces to a box, 6 are 0.5 BOX and the 3 free ones 0.25, so the actual quantity is
  // 0.75. The value of 60 divided by 0.5 gives the rate of 120 per BOX.
  const cups = line('cup', '6', '10', { unitCode: 'PCS', unitFactor: toDecimal('12'), freeQty: toDecimal('3') });
  // Without a party, the bank account that received the money takes the place of the party's
  // ledger.
  const paid = { paymentMode: 'bank', partyId: null, received: { mode: 'upi', bankAccountId: 'bank' } };
  // The journal now holds the first sale, its reversal and the new entries. The first buyer's
  // amounts cancel out and must not show up in the voucher.
  await device.finalizer.amendInvoice(sale, bill({ ...paid, lines: [cups, line('repair', '1', '40')] }));
  await device.push();

  const voucher = await file(sale, 'voucher');
  expect(tableOf(voucher, 'VOUCHER', 'VOUCHERTYPENAME', 'PARTYLEDGERNAME')).toEqual([['Counter Sale', 'Current']]);
  expect(tableOf(voucher, 'ALLINVENTORYENTRIES.LIST', ...goods)).toEqual([
    ['Cup', '120.00/BOX', '60.00', '0.5 BOX', '0.75 BOX'],
  ]);
  // Sales are 60 + 40 = 100. The cups' allocation takes 60 of it, which leaves 40 for the repair,
  // and the tax is 18 on the full 100.
  expect(tableOf(voucher, 'LEDGERENTRIES.LIST', 'LEDGERNAME', 'AMOUNT')).toEqual([
    ['Current', '-118.00'],
    ['GST Sales', '40.00'],
    ['Output CGST', '9.00'],
    ['Output SGST', '9.00'],
  ]);
  // BOX is expected with the two decimals that 0.75 needs. PCS is only the unit of the line, so it
  // is not sent.
  expect(tableOf(await file(sale, 'masters'), 'UNIT', 'NAME', 'DECIMALPLACES')).toEqual([['BOX', '2']]);
});

test('the connection test lists the open companies, and looks for the one in the settings', async () => {
  const { url } = await openTally();
  const { post, set } = await openShop(url);
  const tested = async (company: string) => {
    set({ company });
    return (await post('tally/test')).body;
  };
  // Without a company in the settings there is nothing to look for, hence null and not false.
  expect(await tested('')).toMatchObject({ reachable: true, url, companies: ['Asha & Co'], company_found: null });
  expect(await tested('asha & co')).toMatchObject({ company: 'asha & co', company_found: true });
  expect(await tested('Other')).toMatchObject({ company_found: false });
});

test('only finalized sales are sent, by members who may sell, and only if Tally is turned on and its address is allowed', async () => {
  const tally = await openTally();
  const { push, post, get, set, sell, sale, device, service } = await openShop(tally.url);
  const codeOf = async (call: ReturnType<typeof post>) => call.then(({ status, body }) => `${status} ${body.code}`);
  // An estimate is not a sale, and a cancelled sale is no longer finalized. Both are answered like
  // an unknown id.
  const [estimate, cancelled] = [await sell({ docType: 'estimate' }), await sell()];
  await device.finalizer.cancelInvoice(cancelled, 'Wrong');
  await device.push();
  for (const id of [estimate, cancelled, 'unknown']) expect(await codeOf(push(id))).toBe('404 NOT_FOUND');

  expect(await codeOf(push(sale, service.signUp('farid@example.in')))).toBe('403 NOT_A_MEMBER');
  await post('members', { email: 'esha@example.in', name: 'Esha', password: 'a long password', role: 'accountant' });
  const clerk = service.signIn('esha@example.in');
  const xml = `tally/sales/${sale}/xml?part=voucher`;
  // An accountant may neither send sales nor test the connection, and may not download the XML
  // either.
  for (const call of [push(sale, clerk), get(xml, clerk), post('tally/test', undefined, clerk)]) {
    expect(await codeOf(call)).toBe('403 PERMISSION_DENIED');
  }

  // The second address is the first in hexadecimal, and the last host merely begins with
  // "localhost".
  const elsewhere = [
    'http://169.254.169.254',
    'http://0xa9fea9fe',
    'http://192.168.1.1',
    'http://localhost.example.in',
  ];
  // The address with a name and password leads to the running server, so it must be refused for
  // that part alone.
  for (const url of [' ', 'file:///etc/passwd', '192.168.1.5:9000', tally.url.replace('//', '//a:b@'), ...elsewhere]) {
    set({ url });
    // The address is part of the comparison so that a failure shows which one it was.
    expect([url, await codeOf(push(sale)), await codeOf(post('tally/test'))]).toEqual([
      url,
      ...Array(2).fill('409 TALLY_NOT_SET_UP'),
    ]);
  }
  // The address is valid again, so only the switch can cause the refusal.
  set({ enabled: false, url: tally.url });
  for (const call of [push(sale), get(xml), post('tally/test')]) expect(await codeOf(call)).toBe('409 TALLY_OFF');
  // All refusals above have to happen before a request goes out.
  expect(tally.heard).toEqual([]);
});

test('Tally is called on this PC, or on the host that the service was started with, and never under a path', () => {
  // The host is given in mixed case, while a URL holds it in lower case, so the comparison must
  // not depend on case.
  const address = (text: string) => tallyAddress(text, 'Back-Room').href;
  expect(address('http://localhost:9000/admin?drop=1')).toBe('http://localhost:9000/');
  expect(address('http://127.0.0.1:9000')).toBe('http://127.0.0.1:9000/');
  expect(address('http://[::1]:9000')).toBe('http://[::1]:9000/');
  expect(address('http://back-room:9000')).toBe('http://back-room:9000/');
});

test('a reply that is not from Tally counts as no answer, and nothing of it reaches the caller', async () => {
  const tally = await openTally();
  const { push, post, set, sale } = await openShop('');
  // Writes again whenever the buffer has drained, so this answer ends only when the caller gives
  // up.
  const endless = (response: ServerResponse) => {
    const writeMore = () => response.write(`<LINEERROR>${'secret '.repeat(100_000)}</LINEERROR>`);
    response.on('drain', writeMore).write('<RESPONSE>');
    writeMore();
  };
  // In order: a redirect to a working Tally, a change of protocol, a page with another root
  // element, a declared entity, a reply that breaks off, and one without end.
  const strangers: ((response: ServerResponse) => unknown)[] = [
    (response) => response.writeHead(307, { Location: tally.url }).end('secret'),
    (response) => response.writeHead(101, { Connection: 'Upgrade', Upgrade: 'secret' }).end(),
    (response) => response.end('<html><body><LINEERROR>secret</LINEERROR></body></html>'),
    (response) => response.end('<!DOCTYPE r [<!ENTITY e "secret">]><RESPONSE><LINEERROR>&e;</LINEERROR></RESPONSE>'),
    (response) => response.write('<RESPONSE><LINEERROR>secret', () => response.destroy()),
    endless,
  ];
  for (const stranger of strangers) {
    set({ url: (await listen((_, response) => void stranger(response))).url });
    const [pushed, tested] = [await push(sale), await post('tally/test')];
    expect(pushed).toMatchObject({ status: 502, body: { code: 'TALLY_UNREACHABLE' } });
    expect(tested.body).toMatchObject({ reachable: false, reply: 'no answer', companies: [] });
    expect(JSON.stringify([pushed, tested])).not.toContain('secret');
  }
  // The redirect was not followed, or this server would have heard a request.
  expect(tally.heard).toEqual([]);

  // The 10 bytes sent stay below the limit of 100, so only the timeout can end this call.
  const stalled = await listen((_, response) => void response.write('<RESPONSE>'));
  expect(await callTally(new URL(stalled.url), '<ENVELOPE/>', { timeoutMs: 50, maxBytes: 100 })).toBeNull();
}, 30_000);

test('if Tally refuses a list, its error is passed on as short plain text, and nothing is imported', async () => {
  // The escaped quotes should arrive decoded and the control character removed. The text is longer
  // than the 300 characters that are passed on.
  const why = `Could not set &apos;Asha&apos;&#4; ${'x'.repeat(400)}`;
  const tally = await listen((_, response) =>
    response.end(`<ENVELOPE><DATA><LINEERROR>${why}</LINEERROR></DATA></ENVELOPE>`),
  );
  const { push, sale } = await openShop(tally.url.replace('127.0.0.1', 'localhost'));
  const { masters, voucher } = (await push(sale)).body;
  expect(masters.line_errors).toEqual([`Could not set 'Asha' `.padEnd(300, 'x')]);
  // The one request is the refused list: neither further lists nor imports follow it.
  expect([voucher.created, tally.heard.length]).toEqual([0, 1]);
});
