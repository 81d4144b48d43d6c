/*
 * Opens the assistant's answers for tests without a microphone or a real service. `openAnswers`
 * prepares the shop, the fake service and the clock, then draws `Sheet`, which hands its current
 * model back through `onDrawn`. A test proposes intents straight to the store and then reads the
 * cards from the screen or from `cards()`.
 */
import { useQueryClient } from '@tanstack/react-query';
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import { onTestFinished, vi } from 'vitest';
import type { AssistantIntent } from '@/core/assistant/turn';
import { useAiRepository } from '@/core/assistant/useAiRepository';
import { type AssistantModel, useAssistant } from '@/core/assistant/useAssistant';
import { fakeService, reply, type SentCall } from '@/core/testing';
import { openPartiesShop } from '@/features/parties/testing';
import { AnswerCards } from '../overlay/AnswerCards';
import { billingAssistantAnswers } from './billingAssistantAnswers';

type Answers = Parameters<typeof fakeService>[0];

export const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));

/** Waits until the answer at this index shows the text. */
export const cardShows = async (index: number, text: string | RegExp) =>
  within(await screen.findByTestId(`assistant-card-${index}`)).findAllByText(text);

interface SheetProps {
  readonly open: boolean;
  readonly navigate: (path: string) => void;
  readonly onDrawn: (assistant: AssistantModel) => void;
}

function Sheet({ open, navigate, onDrawn }: SheetProps) {
  const assistant = useAssistant({ screen: 'home' });
  onDrawn(assistant);
  // The hook above stays mounted while the sheet is closed, so the turn and its cards survive
  // until it opens again.
  return open && <AnswerCards answers={billingAssistantAnswers} assistant={assistant} navigate={navigate} />;
}

/** Opens the test shop on 10 February 2026, with the assistant's answers on the screen. */
export async function openAnswers({ role = 'owner', service = {} as Answers } = {}) {
  // Only `Date` is faked. Real timers keep running, which the waiting helpers need.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 1, 10, 12) });
  onTestFinished(() => void vi.useRealTimers());
  const outcomes: SentCall['body'][] = [];
  const { fetch, sent } = fakeService(service);
  // Collects the outcomes that cards report; `push` returns the new length, which serves as the
  // count. This replaces any reply that the caller gave for the same call.
  service['POST /v1/outcome'] = ({ body }) => reply(200, { count: outcomes.push(body) });
  const shop = await openPartiesShop({ role, platform: { fetch } });
  const navigate = vi.fn();
  const repository = shop.use(useAiRepository).current;
  if (!repository) throw new Error('nobody is signed in');
  const queryClient = shop.use(useQueryClient).current;
  let assistant: AssistantModel;
  const sheet = (open: boolean) => (
    <Sheet
      open={open}
      navigate={navigate}
      onDrawn={(model) => {
        // Replaced at each render, so `cards()` and `propose` work on the latest model and not on
        // the one from the first render.
        assistant = model;
      }}
    />
  );
  // Removes what was rendered before, also by an earlier call in the same test. Otherwise `screen`
  // could find two cards with the same test id.
  cleanup();
  const { rerender } = render(sheet(true), { wrapper: shop.wrapper });
  const session = { token: 't', gatewayUrl: 'http://gateway', expiresAt: '', creditsLeft: 1, creditsLeftUnits: 1 };
  return {
    ...shop,
    queryClient,
    memory: repository,
    sent,
    outcomes,
    navigate,
    cards: () => assistant.cards,
    setOpen: (open: boolean) => rerender(sheet(open)),
    /**
     * Simulates the service's answer to a question. The answer has one intent for each element of `calls`, all with the
     * same capability.
     */
    propose(capability: string, ...calls: AssistantIntent['args'][]) {
      const intents = calls.map((args) => ({ capability, args }));
      // `act` applies the state change and its renders before the test goes on. The random id
      // makes each proposal a new turn.
      act(() => assistant.store.getState().answer(crypto.randomUUID(), 'the question', { intents }, session));
    },
  };
}
