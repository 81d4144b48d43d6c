import type { FetchResponse } from '../device/platform';
import { fakeService, reply } from '../testing';
import { createAssistantStore } from './assistantStore';

export const saleIntent = (period: string) => ({ capability: 'report.run', args: { report: 'sale', period } });

/**
 * An assistant store with a fake gateway, which sends the given replies one after another. Its sessions have the tokens
 * s1, s2 and so on.
 */
export function openTestAssistant(...replies: (FetchResponse | Promise<FetchResponse>)[]) {
  const gateway = fakeService({
    'POST /v1/turn': () => replies.shift() ?? reply(500),
    'POST /v1/outcome': () => reply(200, { credits_left: 7 }),
  });
  const clock = { now: Date.parse('2026-02-10T10:00:00Z') };
  let sessions = 0;
  let turns = 0;
  const store = createAssistantStore({
    openSession: async () => ({
      token: `s${++sessions}`,
      gatewayUrl: 'https://gateway//',
      expiresAt: new Date(clock.now + 60_000).toISOString(),
      creditsLeft: '1',
      creditsLeftUnits: 100_000,
    }),
    fetch: gateway.fetch,
    newId: () => `t${++turns}`,
    now: () => clock.now,
  });
  /** The token and body of each request. */
  const sent = () => gateway.sent.map(({ headers, body }) => [headers.Authorization?.replace('Bearer ', ''), body]);
  return { store, state: store.getState, sent, clock };
}
