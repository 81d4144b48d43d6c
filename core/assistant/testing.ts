import type { FetchResponse } from '../device/platform';
import { fakeService, reply } from '../testing';
import { createAssistantStore } from './assistantStore';

export const saleIntent = (period: string) => ({ capability: 'report.run', args: { report: 'sale', period } });

/** A turn store before a gateway that gives these replies in turn. Its sessions have the tokens s1, s2 and so on. */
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
  /** Each call as its token and its body. */
  const sent = () => gateway.sent.map(({ headers, body }) => [headers.Authorization?.replace('Bearer ', ''), body]);
  return { store, state: store.getState, sent, clock };
}
