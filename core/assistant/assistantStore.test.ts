import { expect, test, vi } from 'vitest';
import { ApiError, NetworkError, SessionExpiredError } from '../api/errors';
import type { FetchResponse } from '../device/platform';
import { reply } from '../testing';
import type { AssistantState } from './assistantStore';
import { type AssistantCapability, capabilityMaxPerTurn, createCapabilityRegistry } from './capabilities';
import { speakNow, spokenSummary } from './cards';
import { assistantErrorStatus, assistantTrouble, GatewayError } from './gateway';
import { openTestAssistant, saleIntent } from './testing';

const [month, lastMonth] = [saleIntent('month'), saleIntent('last_month')];
const twoCards = () => reply(200, { intents: [month, lastMonth], credits_left: 9 });
const askedBack = () => reply(200, { clarify_text: 'Which?' });

test('an expired session is replaced once, and the question is repeated there without history', async () => {
  const expired = reply(409, { type: 'ai.session_expired' });
  const { state, sent } = openTestAssistant(askedBack(), expired, reply(503, { code: 'ai.quota' }));
  await state().ask('total');
  await state().ask(' sales ');
  const history = [
    { role: 'user', content: 'total' },
    { role: 'assistant', content: 'Which?' },
  ];
  expect(sent().slice(1)).toEqual([
    ['s1', { turn_id: 't2', text: 'sales', history }],
    ['s2', { turn_id: 't2', text: 'sales', history: [] }],
  ]);
  expect(state()).toMatchObject({ status: 'noCredits', turn: null, cards: [] });
});

const edited = saleIntent('fy');

test.each<[string, (state: AssistantState) => void, object]>([
  [
    'viewed and dropped',
    (s) => [s.endCard(0, 'viewed'), s.endCard(1, 'dropped')],
    { outcome: 'edited', final_intents: [month] },
  ],
  [
    'viewed, then closed',
    (s) => [s.endCard(0, 'viewed'), s.closeAnswers()],
    { outcome: 'accepted', final_intents: [month, lastMonth] },
  ],
  [
    'changed',
    (s) => [s.endCard(0, 'viewed', { final: edited, edited: true }), s.endCard(1, 'viewed')],
    { outcome: 'edited', final_intents: [edited, lastMonth] },
  ],
  ['dropped', (s) => [s.endCard(0, 'dropped'), s.endCard(0, 'viewed'), s.endCard(1, 'dropped')], { outcome: 'undone' }],
  [
    'closed',
    (s) => [
      s.updateCard(0, { reasons: ['name_unclear'], endReason: 'offline' }),
      s.updateCard(0, { reasons: ['missing_param'] }),
      s.updateCard(1, { reasons: ['name_unclear'] }),
      s.closeAnswers(),
    ],
    { outcome: 'abandoned', reasons: ['name_unclear', 'missing_param', 'offline'] },
  ],
])('cards that are %s report one outcome, which ends their session', async (_, act, outcome) => {
  const { state, sent } = openTestAssistant(twoCards(), twoCards());
  await state().ask('sales');
  act(state());
  state().closeAnswers();
  expect(state()).toMatchObject({ status: 'idle', turn: null, cards: [] });
  // Asks again before the gateway has answered the report on the outcome.
  await state().ask('again');
  expect(sent().slice(1)).toEqual([
    ['s1', { turn_id: 't1', ...outcome }],
    ['s2', { turn_id: 't2', text: 'again', history: [] }],
  ]);
});

test('a conversation keeps five turns, and ends shortly before its session does', async () => {
  const { state, sent, clock } = openTestAssistant(...Array.from({ length: 7 }, askedBack));
  for (const question of '123456') {
    await state().ask(question);
    state().closeAnswers();
  }
  expect(
    state()
      .history()
      .map(({ content }) => content)
      .join(' '),
  ).toBe('2 Which? 3 Which? 4 Which? 5 Which? 6 Which?');
  clock.now += 45_000;
  await state().ask('7');
  expect(sent()).toHaveLength(7);
  expect(sent().at(-1)).toEqual(['s2', { turn_id: 't7', text: '7', history: [] }]);
});

test.each([twoCards(), reply(401)])(
  'a reply that arrives after the question was cancelled is ignored',
  async (lateReply) => {
    let respond = (_: FetchResponse) => {};
    const { state, sent } = openTestAssistant(new Promise((resolve) => (respond = resolve)));
    const asked = state().ask('sales');
    await state().ask('while it thinks');
    await vi.waitFor(() => expect(sent()).toHaveLength(1));
    state().clear();
    respond(lateReply);
    await asked;
    expect(state()).toMatchObject({ status: 'idle', turn: null, thread: [] });
    expect(sent()).toHaveLength(1);
  },
);

test('an invalid reply is an error, and a 403 hides the assistant for good', async () => {
  const invalid = reply(200, { intents: [null, { args: {} }], clarify_text: 5 });
  const { state, sent } = openTestAssistant(
    invalid,
    reply(200, { intents: [{ capability: 'x' }] }),
    reply(403, 'no JSON'),
  );
  await state().ask('a');
  expect(state()).toMatchObject({ status: 'error', thread: [{ role: 'user', content: 'a' }] });
  await state().ask('b');
  expect(state().thread.at(-1)?.content).toBe('[{"capability":"x","args":{}}]');
  await state().ask('c');
  state().clear();
  await state().ask('d');
  expect([state().status, sent().length]).toEqual(['hidden', 3]);
});

test.each([
  [new NetworkError(), 'unavailable'],
  [new SessionExpiredError(), 'unavailable'],
  [new ApiError({ status: 402 }), 'noCredits'],
  [new ApiError({ status: 502 }), 'busy'],
  [new GatewayError(400, 'ai.timeout'), 'busy'],
  [new GatewayError(422), 'error'],
])('%s shows as %s', (error, status) => expect(assistantErrorStatus(error)).toBe(status));

test('without a network, only a user who has spoken is told to type instead, and an outdated app asks for an update', () => {
  expect([assistantTrouble(new NetworkError(), true), assistantTrouble(new NetworkError(), false)]).toEqual([
    'typedOffline',
    null,
  ]);
  expect(assistantTrouble(new ApiError({ status: 426 }), true)).toBe('outdated');
  expect(assistantTrouble(new GatewayError(422), true)).toBeNull();
});

test('cards only update the store if they change, and are read aloud once all have their sentence', async () => {
  const { store, state } = openTestAssistant();
  state().answer('t', 'sales', { intents: [month, lastMonth, edited] }, await state().session());
  const onUpdate = vi.fn();
  store.subscribe(onUpdate);
  state().updateCard(0, { final: saleIntent('month'), edited: false, endReason: null, reasons: [] });
  expect(onUpdate).not.toHaveBeenCalled();

  state().updateCard(0, { sentence: 'Five.' });
  state().updateCard(1, { sentence: null });
  expect(spokenSummary(state().cards)).toBeUndefined();
  state().endCard(2, 'dropped');
  const summary = spokenSummary(state().cards);
  expect([speakNow(state().turn, summary, null), speakNow(state().turn, summary, 't')]).toEqual(['Five.', null]);
});

test("capabilities are offered by screen and permission, and can't be registered twice", () => {
  const capability = (id: string, more: object = {}) => ({ id, perm: 'a', ...more }) as AssistantCapability;
  const registry = createCapabilityRegistry([
    [capability('any'), capability('sales', { screens: ['sales'] })],
    [capability('other', { perm: 'b' })],
  ]);
  expect(registry.offered('items', (perm) => perm === 'a').map(({ id }) => id)).toEqual(['any']);
  expect([registry.get('other')?.perm, registry.get('constructor')]).toEqual(['b', null]);
  expect(() => createCapabilityRegistry([[capability('a')], [capability('a')]])).toThrow(
    'capability "a" registered twice',
  );
  expect([undefined, 0, 2.7].map((maxPerTurn) => capabilityMaxPerTurn({ maxPerTurn }))).toEqual([1, 1, 2]);
});
