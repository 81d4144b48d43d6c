// @vitest-environment happy-dom
import { act, cleanup, render, waitFor } from '@testing-library/react';
import { createElement, type ReactNode } from 'react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { CompanyDatabase } from '@/data/store/database';
import { openTestDatabase } from '@/data/testing/openTestDatabase';
import { CoreContext } from '../app/coreContext';
import type { CoreServices } from '../app/services';
import { createCoreServices } from '../app/services';
import { fakeService, memoryStore, reply, testPlatform } from '../testing';
import { useCompanyData } from './companyContext';
import { CompanyDataProvider } from './provider';
import { syncStatus } from './testing';

const membership = (id: string) => ({ org_id: 'org', company_id: id, company_name: id, role: 'owner' });
let user = 'asha';
let memberships = ['one', 'two'];
const { fetch } = fakeService({
  'POST /v1/auth/login': () => reply(200, { access_token: 'a', refresh_token: 'r', expires_in: 900 }),
  'POST /v1/auth/logout': () => reply(204),
  'GET /v1/auth/me': () =>
    reply(200, {
      user: { id: user, email: 'a@shop.in', name: user, account_type: 'seller' },
      memberships: memberships.map(membership),
    }),
});

let core: CoreServices;
/** What was done with the database files, in order. "close one" means that the file of the company "one" was closed. */
let log: string[];
let onStep: (step: string) => Promise<void> | void;
let files: Map<string, CompanyDatabase>;

/**
 * Each company has one real database, which stays when its session is closed. Only opening, closing and syncing it are
 * faked.
 */
async function openFile(companyId: string): Promise<CompanyDatabase> {
  const file = files.get(companyId) ?? (await openTestDatabase());
  if (!files.has(companyId)) {
    await file.execute('INSERT INTO companies (id) VALUES (?)', [companyId]);
    await file.execute("INSERT INTO company_members (id, user_id) VALUES ('member', 'asha')");
  }
  files.set(companyId, file);
  const step = (name: string) => async () => {
    log.push(`${name} ${companyId}`);
    await onStep(`${name} ${companyId}`);
  };
  const steps = { init: step('open'), connect: async () => {}, disconnect: async () => {}, close: step('close') };
  return new Proxy(file, {
    get: (target, name) =>
      name === 'currentStatus' ? syncStatus() : (Reflect.get(steps, name) ?? Reflect.get(target, name, target)),
  });
}

beforeEach(async () => {
  log = [];
  onStep = () => {};
  files = new Map();
  user = 'asha';
  memberships = ['one', 'two'];
  core = createCoreServices(testPlatform({ fetch, openDatabase: openFile, prefs: memoryStore() }));
  await core.session.getState().signIn({ email: 'a@shop.in', password: 'secret' });
});
afterEach(cleanup);

const OpenCompany = () => useCompanyData().companyId;
const views = {
  opening: 'opening',
  failed: (error: unknown, retry: () => void) =>
    createElement('button', { type: 'button', onClick: retry }, `${error}`),
  firstSync: () => 'first sync',
};
const App = () => createElement(CompanyDataProvider, views, createElement(OpenCompany));
const show = () =>
  render(createElement(App), {
    wrapper: ({ children }: { children: ReactNode }) => createElement(CoreContext, { value: core }, children),
  }).container;
const enter = (companyId: string) => act(() => core.prefs.getState().setCurrentCompany(companyId));

test('after a switch to another company, the former one is never shown, and no file is opened twice', async () => {
  const screen = show();
  expect(screen.textContent).toBe('opening');
  enter('one');
  await waitFor(() => expect(screen.textContent).toBe('one'));
  for (const next of ['two', 'one', 'two', 'one']) {
    enter(next);
    expect(screen.textContent).not.toBe(next === 'one' ? 'two' : 'one');
  }
  await waitFor(() => expect(screen.textContent).toBe('one'));
  const ofOne = log.filter((step) => step.endsWith('one'));
  expect(ofOne).toEqual(ofOne.map((_, index) => (index % 2 === 0 ? 'open one' : 'close one')));
});

test('a company that is left while it opens is closed, and can be opened again', async () => {
  let finish = () => {};
  onStep = () =>
    new Promise<void>((resolve) => {
      finish = resolve;
    });
  show();
  enter('one');
  await waitFor(() => expect(log).toEqual(['open one']));
  cleanup();
  onStep = () => {};
  finish();
  await waitFor(() => expect(log).toEqual(['open one', 'close one']));
  const screen = show();
  await waitFor(() => expect(screen.textContent).toBe('one'));
});

test("a company that can't be opened shows the error, and a retry works", async () => {
  onStep = (step) => (step === 'open one' ? Promise.reject(new Error('disk full')) : undefined);
  const screen = show();
  enter('one');
  await waitFor(() => expect(screen.textContent).toBe('Error: disk full'));
  expect(log).toEqual(['open one', 'close one']);
  onStep = () => {};
  act(() => screen.querySelector('button')?.click());
  await waitFor(() => expect(screen.textContent).toBe('one'));
});

test('a company closes when its user is removed from it', async () => {
  const screen = show();
  enter('one');
  await waitFor(() => expect(screen.textContent).toBe('one'));
  memberships = ['two'];
  // Does what the sync service does after a removal: deletes the company's rows from this device.
  for (const table of ['companies', 'company_members']) {
    await files.get('one')?.execute(`DELETE FROM ps_data__${table} WHERE id <> ''`);
  }
  await waitFor(() => expect(log).toContain('close one'));
  // The provider shows "opening" while no company is open. The company "two" does not open by itself, although it is
  // the only one left: the user is first told of the removal, and then chooses a company.
  expect(screen.textContent).toBe('opening');
  expect(core.session.getState().removedFrom?.companyId).toBe('one');
});

test('cached reports are deleted for another user, but not for the same one', async () => {
  const { session } = core;
  const credentials = { email: 'a@shop.in', password: 'secret' };
  const cachedReports = async () => (await files.get('one')?.getAll('SELECT id FROM report_cache'))?.length;
  const screen = show();
  enter('one');
  await waitFor(() => expect(screen.textContent).toBe('one'));
  await files.get('one')?.execute("INSERT INTO report_cache (id, cache_key) VALUES ('r', 'profit')");
  for (const [next, reports] of [
    ['asha', 1],
    ['ravi', 0],
  ] as const) {
    user = next;
    await act(() => session.getState().signOut());
    // The rows that `openFile` has inserted were never uploaded, so signing out needs a confirmation.
    await act(() => session.getState().answerLeaving(true));
    expect(screen.textContent).toBe('opening');
    await act(() => session.getState().signIn(credentials));
    await waitFor(() => expect(screen.textContent).toBe('one'));
    expect(await cachedReports()).toBe(reports);
  }
});
