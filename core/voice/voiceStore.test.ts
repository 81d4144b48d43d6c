/*
 * Drives the voice store with a test assistant, a fake microphone and socket, and a timer that is
 * rung by hand. Most tests begin with `starting()`, which stops while both the socket and the
 * microphone are pending, so each test picks the order in which they open, fail or close. The
 * shared log then shows what was sent, stopped and closed, and in which order. The last two tests
 * cover the choice of language and the push-to-talk button.
 */
import { expect, test, vi } from 'vitest';
import { openTestAssistant, saleIntent } from '../assistant/testing';
import { reply } from '../testing';
import { voiceLang } from './listenProtocol';
import { createPushToTalk } from './pushToTalk';
import { fakeListening } from './testing';
import { createVoiceStore } from './voiceStore';

const END = '{"type":"end"}';
const CLOSED = 'closed 1000 done';

/**
 * Remembers only the latest timer. Cancelling replaces its callback with one that does nothing, so
 * a test may ring a cancelled timer to prove that it has no effect.
 */
function handTimer() {
  const timer = { ring: () => {}, delayMs: 0 };
  const setTimer = (ring: () => void, delayMs: number) => {
    Object.assign(timer, { ring, delayMs });
    return () => void Object.assign(timer, { ring: () => {} });
  };
  return { timer, setTimer };
}

/** Starts a voice question: the socket exists, but is not open, and the microphone is not ready yet. */
async function starting() {
  const assistant = openTestAssistant(reply(200, { clarify_text: 'Which?' }));
  const fake = fakeListening();
  const { timer, setTimer } = handTimer();
  const voice = createVoiceStore({
    assistant: assistant.store,
    audio: fake.audio,
    socket: fake.webSocket,
    newId: () => 'v1',
    lang: () => 'hi-IN',
    vadSilenceMs: () => 2000,
    setTimer,
  }).getState;
  // Not awaited here, because the microphone answers only when `micReady()` is called.
  // `micReady()` returns this promise, so a test can wait for the start to finish.
  const started = voice().start({ endpointing: 'vad' });
  // `ready` is null until the app asks for the microphone. Without this wait, `micReady()` could
  // skip its optional call and the microphone would never answer.
  await vi.waitFor(() => expect(fake.device.ready).not.toBeNull(), { interval: 1 });
  const micReady = (works = true) => {
    fake.device.ready?.(works);
    return started;
  };
  return { ...fake, assistant, voice, timer, micReady, open: () => fake.device.socket?.onOpen() };
}

test('a spoken question is streamed, stopped by the time limit, and answered in its own session', async () => {
  const { assistant, voice, device, log, say, timer, micReady, open } = await starting();
  open();
  await micReady();
  expect(device.url).toBe('wss://gateway/v1/listen');
  expect(device.startFrame).toBe(
    '{"token":"s1","turn_id":"v1","lang":"hi-IN","history":[],"endpointing":"vad","vad_silence_ms":2000}',
  );
  device.hear(1);
  say({ type: 'partial', text: 'aaj' });
  // A partial text that is not a string, and then broken JSON, must both leave the transcript at
  // "aaj".
  say({ type: 'partial', text: 5 });
  device.socket?.onMessage('{');
  expect(voice()).toMatchObject({ phase: 'listening', transcript: 'aaj' });
  expect(timer.delayMs).toBe(30_000);
  // Reaching the 30-second limit acts like a stop: the microphone stops and the end message goes
  // out, but the socket stays open for the result.
  timer.ring();
  expect(voice().phase).toBe('transcribing');

  say({ type: 'final', text: 'aaj ki bikri' });
  // The session is dropped in the middle of the turn. The outcome checked at the end must still be
  // reported under "s1", the token that the start frame carried.
  assistant.state().dropSession();
  say({ type: 'result', intents: [saleIntent('today')] });
  // The gateway closes the socket after the result. This must not turn the answer into an error or
  // close the socket a second time.
  device.socket?.onClose(1000, '');
  expect(log).toEqual(['start', 'chunk 1', 'mic stopped', END, CLOSED]);
  expect(voice()).toMatchObject({ phase: 'idle', transcript: 'aaj ki bikri' });
  expect(assistant.state()).toMatchObject({
    status: 'answer',
    turn: { id: 'v1', text: 'aaj ki bikri', source: 'voice' },
  });
  assistant.state().closeAnswers();
  expect(assistant.sent()).toEqual([['s1', { turn_id: 'v1', outcome: 'abandoned' }]]);
});

test.each(['socket', 'microphone'])(
  'a stop during the start still sends the recorded audio and one end message, if the %s is ready first',
  async (first) => {
    const { voice, device, log, micReady, open } = await starting();
    // Sound heard before the socket is open has to be kept, and sent after the start frame in its
    // original order.
    device.hear(1);
    device.hear(2);
    voice().stop();
    if (first === 'socket') open();
    await micReady();
    if (first !== 'socket') open();
    // The place of "mic stopped" in the log may depend on which side is ready first, so it is left
    // out here and its presence is checked separately.
    expect(log.filter((entry) => entry !== 'mic stopped')).toEqual(['start', 'chunk 1', 'chunk 2', END]);
    expect([voice().phase, log.includes('mic stopped')]).toEqual(['transcribing', true]);
  },
);

test('a microphone that is ready only after the final words is released', async () => {
  const { voice, device, log, say, micReady, open } = await starting();
  open();
  say({ type: 'final' });
  await micReady();
  device.hear(1);
  // The late microphone is cancelled, not stopped, and what it hears afterwards is not sent. No
  // end message is needed once the final words have arrived.
  expect([voice().phase, log]).toEqual(['thinking', ['start', 'mic cancelled']]);
});

test.each([
  ['nothing was heard', 'assistant_noSpeech'],
  ['it is cancelled', null],
])('when %s after the final words, a question can be typed', async (_, notice) => {
  const { assistant, voice, say, micReady, open } = await starting();
  open();
  await micReady();
  say({ type: 'final', text: '' });
  expect(assistant.state().status).toBe('thinking');
  if (notice) say({ type: 'error', problem: { code: 'ai.no_speech' } });
  else voice().cancel();
  // A result that arrives after the turn is over must be ignored. Otherwise it would replace the
  // idle state and the notice.
  say({ type: 'result', intents: [saleIntent('today')] });
  expect(voice()).toMatchObject({ phase: 'idle', notice });
  // The test assistant answers typed questions with `clarify_text`, so "clarify" proves that the
  // assistant was free to take a new question.
  await assistant.state().ask('total');
  expect(assistant.state().status).toBe('clarify');
});

type Attempt = Awaited<ReturnType<typeof starting>>;

// The columns are the name, the event, the assistant's status afterwards, the token of the next
// session, and whether the app closes the socket itself. It does not when the other side has
// already closed it. Only the spent session leads to a new token, "s2".
test.each<[string, (attempt: Attempt) => void, string, string, boolean]>([
  ['an error without a problem', ({ say }) => say({ type: 'error' }), 'busy', 's1', true],
  [
    'a spent session',
    ({ say }) => say({ type: 'error', problem: { type: 'ai.turn_cap', status: 409 } }),
    'error',
    's2',
    true,
  ],
  ['a closed socket', ({ device }) => device.socket?.onClose(1006, ''), 'unavailable', 's1', false],
  ['a broken socket', ({ device }) => device.socket?.onError(), 'unavailable', 's1', true],
  ['a cancel', ({ voice }) => voice().cancel(), 'idle', 's1', true],
])('%s releases a microphone that is still starting', async (_, happen, status, nextSession, closes) => {
  const attempt = await starting();
  happen(attempt);
  await attempt.micReady();
  // The socket opens after the attempt has ended. The log must show no start frame, so the token
  // and the recorded audio are not sent.
  attempt.open();
  expect(attempt.log).toEqual([...(closes ? [CLOSED] : []), 'mic cancelled']);
  const { state } = attempt.assistant;
  expect([attempt.voice().phase, state().status, (await state().session()).token]).toEqual([
    'idle',
    status,
    nextSession,
  ]);
});

test('a refused microphone shows a notice, and a question that is cancelled before it has a session opens no socket', async () => {
  const { assistant, voice, device, micReady } = await starting();
  await micReady(false);
  expect([voice().notice, assistant.state().status]).toEqual(['assistant_micDenied', 'idle']);
  // The fake sets this field whenever the app opens a socket, so clearing it shows whether the
  // second attempt opened one. That attempt is cancelled at once, before its session is there, and
  // also clears the earlier notice.
  device.socket = null;
  const again = voice().start();
  voice().cancel();
  await again;
  expect([voice().notice, device.socket]).toEqual([null, null]);
});

test('speech recognition uses the first language that it supports', () => {
  // "HI_in" matches despite its case and underscore, after the unsupported "fr" is skipped.
  // "constructor" would be found on a plain object, but not in a `Map`, so the locale decides.
  // With nothing to go by, the result is Tamil.
  expect([voiceLang(['fr', 'HI_in'], 'en'), voiceLang(['constructor'], 'en'), voiceLang([])]).toEqual([
    'hi-IN',
    'en-IN',
    'ta-IN',
  ]);
});

test('a tap is distinguished from holding the button', () => {
  const { timer, setTimer } = handTimer();
  const handlerCalls: string[] = [];
  const handler = (what: string) => () => void handlerCalls.push(what);
  const button = createPushToTalk({
    setTimer,
    onTap: handler('tap'),
    onHoldStart: handler('hold'),
    onHoldEnd: handler('let go'),
  });
  // Looks up the callback at the time of the call, because `setTimer` replaces it on every press.
  const ring = () => timer.ring();
  const { down, up, reset } = button;
  // The first press is released before the timer, so it is a tap and the ring after it does
  // nothing. The second becomes a hold, in which a repeated `down` is ignored and only the first
  // `up` counts. The third is reset during the hold, so neither the reset nor the last `up` calls
  // a handler.
  for (const step of [down, up, ring, down, ring, down, up, up, down, ring, reset, up]) step();
  expect([handlerCalls, timer.delayMs, button.state]).toEqual([['tap', 'hold', 'let go', 'hold'], 250, 'up']);
});
