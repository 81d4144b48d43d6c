// @vitest-environment happy-dom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { createElement, type ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { useCurrentMembership, useLocale, useObservable, usePrefs, useSession, useUpdateWatcher } from './accessors';
import { CoreProvider } from './context';
import '../messages/messages';
import type { Platform } from '../device/platform';
import { useT } from '../messages/useT';
import { fakeService, memoryStore, reply, testPlatform } from '../testing';

afterEach(cleanup);

const app = (platform: Platform) => ({
  wrapper: ({ children }: { children: ReactNode }) => createElement(CoreProvider, { platform }, children),
});

test.each([
  ['hi-IN', null, 'hi'],
  ['EN-GB', null, 'en'],
  ['ta-IN', null, 'en'],
  ['hi-IN', 'en', 'en'],
])("with the system language %s and the choice %s, the app's language is %s", async (system, locale, expected) => {
  const prefs = memoryStore({ 'garvel.prefs.v1': JSON.stringify({ locale }) });
  const { result } = renderHook(useLocale, app(testPlatform({ prefs, systemLocale: () => system })));
  await waitFor(() => expect(result.current).toBe(expected));
});

test('choosing a language changes every text', async () => {
  const { result } = renderHook(
    () => ({ text: useT()('save'), setLocale: usePrefs((prefs) => prefs.setLocale) }),
    app(testPlatform()),
  );
  await waitFor(() => expect(result.current.text).toBe('Save'));
  act(() => result.current.setLocale('hi'));
  await waitFor(() => expect(result.current.text).not.toBe('Save'));
});

test('the app checks for updates at each sign-in, and the membership stays the same object', async () => {
  const check = 'GET /v1/app/update?platform=android&version=1.2.3';
  const membership = { org_id: 'o', company_id: 'c1', company_name: 'Shop', role: 'owner' };
  const user = { id: 'u', email: 'a@shop.in', name: 'Asha', account_type: 'seller' };
  const { fetch, calls } = fakeService({
    [check]: () => reply(200, {}),
    'POST /v1/auth/login': () => reply(200, { access_token: 'a', refresh_token: 'r', expires_in: 900 }),
    'GET /v1/auth/me': () => reply(200, { user, memberships: [membership] }),
  });
  const checks = () => calls().filter((call) => call === check).length;
  const { result, rerender } = renderHook(
    () => {
      useUpdateWatcher();
      return { session: useSession((session) => session), membership: useCurrentMembership() };
    },
    app(testPlatform({ fetch })),
  );
  await waitFor(() => expect(result.current.session.status).toBe('signedOut'));
  expect(checks()).toBe(0);
  for (const signIns of [1, 2]) {
    await act(() => result.current.session.signIn({ email: 'a@shop.in', password: 'secret' }));
    await waitFor(() => expect(checks()).toBe(signIns));
    const before = result.current.membership;
    expect(before?.companyId).toBe('c1');
    rerender();
    expect(result.current.membership).toBe(before);
    await act(() => result.current.session.signOut());
  }
});

test('a component is rendered again when its observable value changes', () => {
  let width = 400;
  const listeners = new Set<() => void>();
  const observable = {
    get: () => width,
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
  const { result, unmount } = renderHook(() => useObservable(observable));
  act(() => {
    width = 800;
    for (const listener of listeners) listener();
  });
  expect(result.current).toBe(800);
  unmount();
  expect(listeners.size).toBe(0);
});

test('a missing CoreProvider is named in the error', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(() => renderHook(useLocale)).toThrow('Wrap the app in <CoreProvider>');
  vi.restoreAllMocks();
});
