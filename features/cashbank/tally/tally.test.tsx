/*
 * Checks which message the user gets for each answer of the Tally service, on sending a sale,
 * testing the connection and downloading the files. A fake service replays a prepared list of
 * answers, and the hooks run against it in a test company with Tally turned on. Order matters
 * throughout, because each call uses up one answer.
 */
import { act, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { FetchResponse } from '@/core/device/platform';
import { fakeService, reply } from '@/core/testing';
import { addSetting } from '@/data/testing/company';
import { openMoneyDesk } from '../testing';
import { useSaleTally } from './useSaleTally';
import { useTallyTest } from './useTallyTest';

const url = 'http://counter:9000';
/**
 * Counts as the service sends them, with names in snake case. Everything is zero unless a test
 * sets it, so each case shows only what makes it different.
 */
const counted = (more: object = {}) => ({ created: 0, altered: 0, ignored: 0, errors: 0, line_errors: [], ...more });
const pushed = (voucher: object, masters?: object) =>
  reply(200, { masters: counted(masters), voucher: counted(voucher) });
const tested = (more: object) => reply(200, { reachable: true, url, reply: '', companies: [], ...more });
const problem = (status: number, code: string) => reply(status, { status, code, detail: 'Why' });

/**
 * Opens a company that uses Tally. The service gives the responses in `answers` one after the other, and then cannot be
 * reached.
 */
async function openLink(answers: FetchResponse[]) {
  // All four routes share this one queue, so an answer belongs to the next call, whichever route
  // that uses. Once the queue is empty, the rejected fetch stands for a lost connection.
  const next = () => answers.shift() ?? Promise.reject(new TypeError('fetch failed'));
  const calls = [
    'POST ~/test',
    'POST ~/sales/s1/push',
    'GET ~/sales/s1/xml?part=masters',
    'GET ~/sales/s1/xml?part=voucher',
  ];
  const service = fakeService(
    Object.fromEntries(calls.map((call) => [call.replace('~', '/v1/companies/shop/tally'), next])),
  );
  const saved: string[] = [];
  const files = {
    // Records the name and the content of each file, in the order of saving.
    async save(bytes: Uint8Array, file: { fileName: string; mimeType: string }) {
      saved.push(`${file.fileName} ${new TextDecoder().decode(bytes)}`);
      return { uri: '', ...file };
    },
  };
  const { open, db } = await openMoneyDesk({ platform: { fetch: service.fetch, files } });
  await addSetting(db, 'tally.enabled', true);
  // The spaces show that the URL is trimmed: the tests expect it without them in the messages.
  await addSetting(db, 'tally.url', ` ${url} `);
  const sale = await open(() => useSaleTally('s1', 'INV/24-25/001'));
  // The settings are read from the database. Until they have arrived, `send` would answer that
  // Tally is not set up and use up no answer.
  await waitFor(() => expect(sale.current).toMatchObject({ available: true, configured: true }));
  return { sale, link: await open(useTallyTest), saved };
}

test('every result of an export to Tally has its own message', async () => {
  // Each entry has the response, the expected message and its values. One voucher created and one
  // altered still counts as sent; only altered counts as updated. An ignored voucher has neither,
  // and without a text the error is a dash. An exception is reported as such only if there is no
  // line error.
  const endings: [FetchResponse, string, object?][] = [
    [pushed({ created: 1, altered: 1 }), 'tally_sent'],
    [pushed({ altered: 1 }), 'tally_updated'],
    [pushed({ ignored: 1 }), 'tally_rejected', { error: '—' }],
    [pushed({ exceptions: 1, text: 'exceptions 1' }), 'tally_exception', { reply: 'exceptions 1' }],
    [pushed({ exceptions: 1 }, { line_errors: ['No such group'] }), 'tally_rejected', { error: 'No such group' }],
    [problem(502, 'TALLY_UNREACHABLE'), 'tally_unreachable', { url }],
    [problem(409, 'TALLY_OFF'), 'tally_off'],
    [problem(404, 'NOT_FOUND'), 'tally_failed', { error: 'Why' }],
  ];
  const { sale } = await openLink(endings.map(([answer]) => answer));
  for (const [, message, values] of endings) {
    // `toEqual` ignores keys that are undefined, so entries without values match results that have
    // none.
    expect(await act(() => sale.current.send())).toEqual({ ok: /sent|updated/.test(message), message, values });
  }
  // The queue is empty now, so this call fails like one without a connection.
  expect(await act(() => sale.current.send())).toEqual({ ok: false, message: 'report_err_offline' });
});

test('every result of a connection test has its own message, and the last one stays visible', async () => {
  // The cases follow the branches of `tallyTestOutcome`: unreachable, company not open, company
  // found, other companies open, and nothing known but the answer itself.
  const endings: [FetchResponse, string, object?][] = [
    [tested({ reachable: false, reply: 'no answer' }), 'tally_testUnreachable', { url, error: 'no answer' }],
    [
      tested({ companies: ['A', 'B'], company: 'C', company_found: false }),
      'tally_testCompanyMissing',
      { company: 'C', open: 'A, B' },
    ],
    [tested({ company: 'C', company_found: true }), 'tally_testCompanyOk', { company: 'C' }],
    [tested({ companies: ['A'] }), 'tally_testOkCompanies', { open: 'A' }],
    [tested({}), 'tally_testOk', { reply: 'TallyPrime' }],
    [problem(409, 'TALLY_NOT_SET_UP'), 'tally_notSetUp'],
  ];
  const { link } = await openLink(endings.map(([answer]) => answer));
  for (const [, message, values] of endings) {
    await act(() => link.current.run());
    // The test only looks at `last`, since that is what stays on the screen after `run` has ended.
    // "Ok" occurs just in the names of the successful messages.
    expect(link.current.last).toEqual({ ok: message.includes('Ok'), message, values });
  }
});

test('the file with masters is saved before the voucher, and kept if the voucher fails', async () => {
  // The first two answers serve the first download. The second download gets its masters and then
  // fails on the voucher.
  const { sale, saved } = await openLink([
    reply(200, 'M'),
    reply(200, 'V'),
    reply(200, 'M2'),
    problem(409, 'TALLY_OFF'),
  ]);
  expect(await act(() => sale.current.download())).toEqual({ ok: true, message: 'tally_downloaded' });
  expect(await act(() => sale.current.download())).toEqual({
    ok: false,
    message: 'tally_failed',
    values: { error: 'Why' },
  });
  // The slashes in the number become underscores and the hyphen stays. "M2" without a second
  // voucher shows that a failure does not undo the file saved before it.
  expect(saved).toEqual([
    'tally_INV_24-25_001_1_masters.xml M',
    'tally_INV_24-25_001_2_voucher.xml V',
    'tally_INV_24-25_001_1_masters.xml M2',
  ]);
});
