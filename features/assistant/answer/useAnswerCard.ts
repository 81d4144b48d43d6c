import { useEffect, useEffectEvent } from 'react';
import * as v from 'valibot';
import type { AssistantCapability } from '@/core/assistant/capabilities';
import type { AssistantIntent, CardPatch } from '@/core/assistant/turn';
import type { AssistantModel } from '@/core/assistant/useAssistant';

/** The intent that a card answers, and the card's index in the turn. */
export interface AnswerPlace {
  readonly intent: AssistantIntent;
  readonly index: number;
}

export interface AnswerOptions {
  readonly navigate?: (path: string) => void;
}

/**
 * Returns the intent's arguments, checked against the capability's schema. Returns null if the intent is for another
 * capability or its arguments are invalid.
 */
export function argsFor<Args>({ id, schema }: AssistantCapability<Args>, intent: AssistantIntent): Args | null {
  const parsed = intent.capability === id ? v.safeParse(schema, intent.args) : null;
  return parsed?.success ? parsed.output : null;
}

/** Writes a card's state to the assistant's store, but only if it has changed since the last render. */
export function useCardUpdates({ turn, updateCard }: AssistantModel, index: number, patch: CardPatch): void {
  const json = JSON.stringify({ ...patch, reasons: patch.reasons?.length ? patch.reasons : undefined });
  useEffect(() => {
    if (turn) updateCard(index, JSON.parse(json));
  }, [turn, updateCard, index, json]);
}

/**
 * Runs `work` for each new `key` that is not null. The result is ignored if the key has changed again or the card was
 * removed meanwhile.
 */
export function useNewest<Result>(
  key: string | null,
  work: () => Promise<Result>,
  take: (result: Result) => void,
): void {
  const start = useEffectEvent((isWanted: () => boolean) => {
    void work().then((result) => isWanted() && take(result));
  });
  useEffect(() => {
    let wanted = true;
    if (key !== null) start(() => wanted);
    return () => {
      wanted = false;
    };
  }, [key]);
}
