/*
 * Replaces the device and the service for tests, so that core code runs without a phone or a
 * network. The platform is put together from the smaller helpers: stores in memory, values that
 * are fixed or can be changed, and a service that answers from a table. A test passes its own
 * parts to the platform and reads the recorded requests or the store's entries afterwards.
 */
import { createElement, type PropsWithChildren, useState } from 'react';
import { CoreContext } from './app/coreContext';
import { createCoreServices } from './app/services';
import type { FetchInit, FetchResponse, KeyValueStore, Observable, Platform } from './device/platform';

/**
 * The map behind the store is returned too, so a test can look at the entries without awaiting.
 */
export function memoryStore(entries: Record<string, string> = {}): KeyValueStore & { entries: Map<string, string> } {
  const map = new Map(Object.entries(entries));
  return {
    entries: map,
    get: async (key) => map.get(key) ?? null,
    set: async (key, value) => void map.set(key, value),
    remove: async (key) => void map.delete(key),
  };
}

/**
 * A text is sent as it is, so a test can also answer with something that is not JSON. Other values
 * are converted to JSON.
 */
export function reply(status: number, body?: unknown, headers: Record<string, string> = {}): FetchResponse {
  const text = body === undefined ? '' : typeof body === 'string' ? body : JSON.stringify(body);
  // Response throws if status 204 comes with a body, even an empty text, so null is passed.
  return new Response(status === 204 ? null : text, { status, headers });
}

export const constant = <Value>(value: Value): Observable<Value> => ({ get: () => value, subscribe: () => () => {} });

/** A value of the platform that a test can change. */
export function changing<Value>(value: Value): Observable<Value> & { set(next: Value): void } {
  const listeners = new Set<() => void>();
  return {
    get: () => value,
    subscribe(listener) {
      listeners.add(listener);
      // Braces and void keep the result of delete from being returned.
      return () => void listeners.delete(listener);
    },
    // The new value is stored before the listeners run, because they read it through get. They are
    // called even if the value is the same.
    set(next) {
      value = next;
      for (const listener of listeners) listener();
    },
  };
}

export interface SentCall {
  readonly call: string;
  readonly headers: Record<string, string>;
  readonly body: unknown;
}

/**
 * A service with an answer for each "METHOD /path". It records all requests. Any other request fails as if there were
 * no network.
 */
export function fakeService(answers: Record<string, (call: SentCall) => FetchResponse | Promise<FetchResponse>>) {
  const sent: SentCall[] = [];
  const fetch = async (url: string, { method = 'GET', headers = {}, body }: FetchInit = {}) => {
    const call = `${method} ${url.replace(/^https?:\/\/[^/]+/, '')}`;
    const record = { call, headers, body: typeof body === 'string' ? JSON.parse(body) : body };
    // Recorded before the answer is looked up, so requests that fail are in the list too.
    sent.push(record);
    const answer = answers[call];
    // The same type of error that fetch gives when it cannot reach the network.
    if (!answer) throw new TypeError('fetch failed');
    return answer(record);
  };
  return { fetch, sent, calls: () => sent.map(({ call }) => call) };
}

/** A phone without a network. */
export function testPlatform(changes: Partial<Platform> = {}): Platform {
  return {
    kind: 'android',
    os: 'android',
    devicePlatform: 'android',
    appVersion: '1.2.3',
    apiUrl: 'http://service',
    fetch: fakeService({}).fetch,
    secureStore: memoryStore(),
    prefs: memoryStore(),
    // Imported on demand, so tests that open no database don't load that module.
    async openDatabase() {
      const { openTestDatabase } = await import('@/data/testing/openTestDatabase');
      return openTestDatabase();
    },
    viewportWidth: constant(412),
    systemColorScheme: constant('light'),
    systemLocale: () => 'en-IN',
    ...changes,
  };
}

/** Wraps tested code that needs the core services, but no texts and no company. */
export function InCore({ children }: PropsWithChildren) {
  // The initializer runs once per mount, so later renders keep the same services and their state.
  const [core] = useState(() => createCoreServices(testPlatform()));
  return createElement(CoreContext, { value: core }, children);
}
