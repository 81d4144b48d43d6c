/*
 * Tests the assistant sheet on a phone: opening and closing it, speaking, typing, reading aloud
 * and reporting outcomes. `openOverlay` draws it around a launch button, with a fake microphone
 * and service. Replies to questions are used up in the order in which a test lists them, so the
 * order of its steps matters.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Profiler, useEffect } from 'react';
import { expect, test, vi } from 'vitest';
import type { AssistantAnswerProps } from '@/core/assistant/answerProps';
import { saleIntent } from '@/core/assistant/testing';
import { openTestScope } from '@/core/company/testing';
import type { FetchResponse, MicPermission } from '@/core/device/platform';
import { fakeService, reply } from '@/core/testing';
import { fakeListening } from '@/core/voice/testing';
import { shop } from '@/data/testing/company';
import { AssistantLaunchButton } from '@/ui/controls/AssistantLaunch';
import { Button } from '@/ui/controls/Button';
import { router } from '@/ui/testing/router';
import { PhoneAssistant } from './PhoneAssistant';

/**
 * A minimal card. It sets its sentence as soon as it is drawn, which lets the answer be read
 * aloud, and a press both navigates and ends the card.
 */
function PeriodCard({ assistant, intent, index, navigate }: AssistantAnswerProps) {
  const { updateCard, endCard } = assistant;
  const period = `${intent.args.period}`;
  useEffect(() => updateCard(index, { sentence: `Sales of ${period}.` }), [updateCard, index, period]);
  return <Button label={period} onPress={() => [navigate(`/${period}`), endCard(index, 'viewed')]} />;
}

const answers = { 'report.run': PeriodCard };
const twoCards = () => reply(200, { intents: [saleIntent('month'), saleIntent('fy')] });

/**
 * `permission` may be a promise, so that a test can decide when the device answers. Each question
 * takes the next of `replies`, and once they are used up the service answers with 500.
 */
async function openOverlay(
  permission: MicPermission | Promise<MicPermission>,
  ...replies: (FetchResponse | Promise<FetchResponse>)[]
) {
  const session = {
    token: 's',
    gateway_url: 'http://gateway',
    expires_at: '2099-01-01T00:00:00Z',
    credits_left_units: 1,
  };
  const service = fakeService({
    [`POST /v1/companies/${shop.companyId}/ai/sessions`]: () => reply(200, session),
    'POST /v1/turn': () => replies.shift() ?? reply(500),
    'POST /v1/outcome': () => reply(200, {}),
  });
  const fake = fakeListening();
  const speech = { canSpeak: () => true, speak: vi.fn(async () => {}), stop: vi.fn() };
  const { audio, webSocket } = fake;
  // A request for the microphone is refused here, so access depends on `permission` alone.
  const mic = { micPermission: async () => permission, requestMic: async () => false };
  const { wrapper } = await openTestScope({ platform: { fetch: service.fetch, audio, webSocket, speech, ...mic } });
  // Counts the renders of the page inside the assistant, to show that listening doesn't draw it
  // again.
  const drawn = vi.fn();
  const view = render(
    <PhoneAssistant answers={answers}>
      <Profiler id="routes" onRender={drawn}>
        <AssistantLaunchButton />
      </Profiler>
    </PhoneAssistant>,
    { wrapper },
  );
  await screen.findByTestId('assistant-open');
  // Until the user opens the assistant, it must not contact the service, not even for a session.
  expect(service.calls()).toEqual([]);
  // Requests without an outcome add nothing to the list, as an empty array disappears in
  // `flatMap`.
  const outcomes = () => service.sent.flatMap(({ body }) => (body as { outcome?: string }).outcome ?? []);
  return { ...fake, ...view, service, speech, drawn, outcomes };
}

const press = (id: string) => act(async () => void fireEvent.click(screen.getByTestId(id)));
/**
 * Several buttons can have this name, and the last one is the one that closes the sheet.
 */
const close = () => fireEvent.click(screen.getAllByRole('button', { name: 'Assistant' }).at(-1) as HTMLElement);
const typed = () => screen.getByTestId<HTMLInputElement>('assistant-input').value;

async function ask(text: string) {
  fireEvent.change(screen.getByTestId('assistant-input'), { target: { value: text } });
  await press('assistant-send');
}

/**
 * Brings the overlay to the point where it hears speech. The device must have registered its
 * `ready` callback first, and then the socket opens before the microphone reports ready.
 */
async function listening({ device }: ReturnType<typeof fakeListening>) {
  await press('assistant-open');
  await waitFor(() => expect(device.ready).not.toBeNull());
  await act(async () => [device.socket?.onOpen(), device.ready?.()]);
}

test('one press starts listening, the page is not rendered again, and the answer is read aloud once', async () => {
  const overlay = await openOverlay('granted');
  const { level, say, drawn, speech } = overlay;
  await listening(overlay);
  // Forgets the renders caused by opening the sheet, so the check below covers only the time of
  // listening and answering.
  drawn.mockClear();
  act(() => level.set(0.1));
  act(() => say({ type: 'partial', text: 'sales' }));
  expect((screen.getByTestId('assistant-bigmic').previousSibling as HTMLElement).style.width).toBe('109px');
  expect([screen.getByTestId('assistant-live').textContent, screen.queryByTestId('assistant-input')]).toEqual([
    'sales',
    null,
  ]);

  act(() => say({ type: 'final', text: 'sales twice' }));
  // `constructor` exists on every plain object by inheritance. A lookup that didn't check for own
  // keys would take it for a component, so the middle card must show the message for unsupported
  // questions.
  const intents = [saleIntent('month'), { capability: 'constructor' }, saleIntent('fy')];
  act(() => say({ type: 'result', intents }));
  expect(screen.getByTestId('assistant-card-1').textContent).toBe('I can answer from reports and open one record');
  expect([typed(), drawn.mock.calls]).toEqual(['sales twice', []]);
  fireEvent.click(screen.getByText('month'));
  // The middle card has no sentence and is left out of the speech. Ending the first card changes
  // the cards again but must not cause a second reading.
  expect(speech.speak.mock.calls).toEqual([['Sales of month. Sales of fy.', 'en-IN']]);
});

test('a reopened sheet still shows the open card, and leaving the company reports the outcome', async () => {
  const { outcomes, unmount, speech } = await openOverlay('ask', twoCards());
  await press('assistant-open');
  await ask('sales');
  const month = await screen.findByText('month');
  expect(screen.queryByTestId('assistant-mic-why')).toBeNull();
  fireEvent.click(month);
  expect([router.push.mock.lastCall, screen.queryByText('fy')]).toEqual([['/month'], null]);

  await press('assistant-open');
  // The remaining card keeps index 1 after the first has ended, because its place in the turn
  // identifies it.
  expect([screen.queryByTestId('assistant-card-0'), screen.getByTestId('assistant-card-1').textContent]).toEqual([
    null,
    'fy',
  ]);
  await press('assistant-mic');
  // The request is refused, so the prompt changes from the explanation to the note that the
  // microphone is off.
  await act(async () => void fireEvent.click(screen.getByText('Allow microphone')));
  expect(screen.getByTestId('assistant-mic-why').textContent).toBe(
    'The microphone is off for Kelvara — allow it, or type instead',
  );
  unmount();
  // Leaving sends the outcome although one card is still open. Nothing was spoken, since the
  // question was typed.
  expect([outcomes(), speech.speak.mock.calls]).toEqual([['accepted'], []]);
});

test('a failed question stays in the text field, and closing the sheet cancels a question that waits for its answer', async () => {
  // Replaced by the promise's resolver on the next line, which lets the test deliver the reply
  // after the sheet is closed.
  let arrive = (_: FetchResponse) => {};
  const late = new Promise<FetchResponse>((resolve) => (arrive = resolve));
  // The four replies in order: a failure that keeps the text, two cards, one that arrives too
  // late, and a refusal that removes the assistant.
  const { outcomes } = await openOverlay('blocked', reply(503), twoCards(), late, reply(403));
  await press('assistant-open');
  await ask('sales');
  await screen.findByTestId('assistant-state-busy');
  expect([typed(), screen.queryByTestId('assistant-mic-why')]).toEqual(['sales', null]);
  await ask('sales');
  await screen.findByText('month');
  await ask('more');
  close();
  // The answer arrives after closing and must be dropped: the reopened sheet is empty, and the
  // cards from before count as abandoned.
  await act(async () => arrive(twoCards()));
  await press('assistant-open');
  expect([screen.queryByText('month'), typed(), outcomes()]).toEqual([null, '', ['abandoned']]);

  await ask('sales');
  await waitFor(() => expect(screen.queryByTestId('assistant-open')).toBeNull());
  expect(screen.queryByTestId('assistant-input')).toBeNull();
});

test.each(['the sheet', 'the company'])('closing %s releases the microphone', async (what) => {
  const overlay = await openOverlay('granted');
  await listening(overlay);
  if (what === 'the sheet') close();
  else overlay.unmount();
  // The microphone is released before the socket closes, and both happen whichever way the overlay
  // ends.
  expect(overlay.log).toEqual(['start', 'mic cancelled', 'closed 1000 done']);
  expect(screen.queryByTestId('assistant-live')).toBeNull();
});

test('a permission that is granted after the sheet was closed does not start the microphone', async () => {
  let answer = (_: MicPermission) => {};
  const { service } = await openOverlay(new Promise((resolve) => (answer = resolve)));
  await press('assistant-open');
  close();
  // The device answers only now, after closing. Neither the microphone nor a session may start
  // from this late permission.
  await act(async () => answer('granted'));
  expect([screen.queryByTestId('assistant-live'), service.calls()]).toEqual([null, []]);
});
