/*
 * Checks the API client from the outside: which HTTP request a method sends, and what it makes of
 * the answer. No network is used, because `callService` gives the client a `fetch` that records
 * the request and replies with a prepared answer. A table covers the requests of many calls, and
 * the tests after it look at results: defaults for absent parts, exact amounts, completed
 * addresses and the handling of a 404.
 */
import { expect, test } from 'vitest';
import { MemoryTokenStore } from '../session/tokenStore';
import { fakeService, reply } from '../testing';
import { GarvelApi } from './garvelApi';

/** Makes one call, which the service answers with `answer`. Returns the request and the call's result. */
async function callService<Result>(call: (api: GarvelApi) => Promise<Result>, answer: unknown = {}) {
  // Both are filled when the client calls `fetch`. Each request overwrites them, so they describe
  // the last one.
  let request = '';
  let body: unknown;
  const fetch = async (url: string, init?: { method?: string; body?: unknown }) => {
    // Without the base address, the expected value in a test is as short as `GET /v1/hsn-codes`.
    request = `${init?.method} ${url.replace('http://service', '')}`;
    // JSON bodies arrive as strings and are parsed, so that the order of their keys doesn't
    // matter. Bytes of an upload stay a `Uint8Array`, and a request without a body gives
    // undefined.
    body = typeof init?.body === 'string' ? JSON.parse(init.body) : init?.body;
    return reply(200, answer);
  };
  // Each call gets its own client and token store, so no state passes from one test to the next.
  const result = await call(new GarvelApi({ baseUrl: 'http://service', fetch, tokens: new MemoryTokenStore() }));
  return { request, body, result };
}

/**
 * The fields that both requests for a bill number share, first as the app passes them and then, in
 * `seriesBody`, as they are sent.
 */
const series = { deviceId: 'd', firmId: 'f', docType: 'sale', fy: '2026-27', prefix: 'INV' };
const seriesBody = { device_id: 'd', firm_id: 'f', doc_type: 'sale', fy: '2026-27', prefix: 'INV' };
/**
 * The smallest answer to a report. It leaves out the optional parts on purpose: a later test
 * checks what the client puts in their place.
 */
const report = { summary: [], columns: [], rows: [], total_rows: 0, offset: 0 };
const meta = { company_name: 'Shop', generated_at: '2026-07-01T00:00:00Z', params: {}, own_only: false };

// The columns are the title, the call, the service's answer, the expected method and path, and the
// expected body. The answer needs just enough for the call to get through its conversion: the
// backup upload needs a `report`, because `toImportJob` reads fields inside it, while `{}` will do
// for a company. Undefined in the last column means that no body is sent.
test.each<[string, (api: GarvelApi) => Promise<unknown>, unknown, string, unknown]>([
  [
    'a new company without a currency and a GSTIN',
    (api) => api.createCompany('o1', { name: 'Shop', stateCode: '33', gstRegistration: 'unregistered', gstin: '' }),
    {},
    'POST /v1/orgs/o1/companies',
    { name: 'Shop', state_code: '33', gst_registration: 'unregistered', base_currency: 'INR' },
  ],
  [
    'one changed field of a company',
    (api) => api.updateCompany('c1', { gstRegistration: 'composition' }),
    {},
    'PATCH /v1/companies/c1',
    { gst_registration: 'composition' },
  ],
  [
    'the next bill number, with nothing to add',
    (api) => api.nextBillNumber('c1', { ...series, cursors: [], allowGap: false }),
    {},
    'POST /v1/companies/c1/series/next',
    seriesBody,
  ],
  [
    'a typed bill number, even 0',
    (api) =>
      api.nextBillNumber('c1', {
        ...series,
        typedNumber: 0,
        allowGap: true,
        cursors: [{ seriesId: 's', nextNumber: 4 }],
      }),
    {},
    'POST /v1/companies/c1/series/next',
    { ...seriesBody, typed_number: 0, allow_gap: true, cursors: [{ series_id: 's', next_number: 4 }] },
  ],
  ['HSN codes without a search text', (api) => api.searchHsnCodes('  '), {}, 'GET /v1/hsn-codes', undefined],
  [
    'the first page of HSN codes for two words',
    (api) => api.searchHsnCodes(' rice flour ', { limit: 30, offset: 0 }),
    {},
    'GET /v1/hsn-codes?q=rice%20flour&limit=30&offset=0',
    undefined,
  ],
  [
    'the activity of all users',
    (api) => api.listActivity('c1', { kind: null, limit: 50 }),
    { items: [] },
    'GET /v1/companies/c1/activity?limit=50',
    undefined,
  ],
  [
    'a backup whose name has a space and parentheses',
    (api) => api.uploadVyaparBackup('c1', { name: 'Shop (2).vyb', data: new Uint8Array([7]) }),
    { report: {}, created_at: '2026-07-01T00:00:00Z' },
    'POST /v1/companies/c1/imports/vyapar?file_name=Shop%20(2).vyb',
    new Uint8Array([7]),
  ],
  [
    'the first page of a report',
    (api) => api.runReport('c1', 'sales', { params: { from: '2026-07-01' } }),
    { ...report, meta },
    'POST /v1/companies/c1/reports/sales',
    { params: { from: '2026-07-01' }, offset: 0, limit: 200 },
  ],
  [
    "one of the company's own roles for a member",
    (api) => api.updateMemberRole('c1', 'u1', { role: 'custom', customRoleId: 'r1' }),
    {},
    'PATCH /v1/companies/c1/members/u1',
    { role: 'custom', custom_role_id: 'r1' },
  ],
])('the request for %s', async (_, call, answer, request, body) => {
  expect(await callService(call, answer)).toMatchObject({ request, body });
});

test('optional parts that a report does not have are empty', async () => {
  const { result } = await callService((api) => api.runReport('c1', 'sales', { params: {} }), { ...report, meta });
  expect(result).toMatchObject({
    meta: { companyName: 'Shop', gstin: null, view: null },
    details: [],
    facets: {},
    footer: [],
    sections: [],
    totals: null,
  });
});

// 9007199254740993 is 2^53 + 1, the first whole number that a JavaScript number can't hold: it
// would become 9007199254740992. The service therefore sends it as a string, and the result is a
// bigint.
test('a turnover in paise stays exact', async () => {
  const firm = { id: 'f', name: 'Shop', gstin: '', state: '33', errors: [] };
  // The second firm has no `turnover_minor`, which must give null and not 0n.
  const review = {
    firms: [{ ...firm, turnover_minor: '9007199254740993' }, firm],
    items: [],
    parties: [],
    invoices: [],
  };
  const { result } = await callService((api) => api.reviewGstErrors('c1', 'gstr1', { params: {} }), review);
  expect(result.firms.map(({ turnoverMinor }) => turnoverMinor)).toEqual([9007199254740993n, null]);
});

// The service answers with a path that starts with a slash, and `itemImageUrl` puts the base
// address in front. The query with its key must stay unchanged.
test('the path of a picture is completed with the address of the service', async () => {
  const answer = { url: '/v1/files/p1?key=k', expires_at: '2026-07-01T00:00:00Z' };
  const { result } = await callService((api) => api.itemImageUrl('c1', 'p1'), answer);
  expect(result).toEqual({
    url: 'http://service/v1/files/p1?key=k',
    expiresAt: new Date('2026-07-01T00:00:00Z'),
  });
});

// "off" is a normal result, while the second client has no prepared reply at all, so its request
// fails and the call must reject.
test('a 404 switches error reports off, and any other error is thrown', async () => {
  const { fetch } = fakeService({ 'POST /v1/diagnostics/client-errors': () => reply(404) });
  const tokens = new MemoryTokenStore();
  expect(await new GarvelApi({ baseUrl: 'http://service', fetch, tokens }).reportClientErrors([])).toBe('off');
  // `toThrow('failed')` looks for this text anywhere in the error's message.
  const offline = new GarvelApi({ baseUrl: 'http://service', fetch: fakeService({}).fetch, tokens });
  await expect(offline.reportClientErrors([])).rejects.toThrow('failed');
});
