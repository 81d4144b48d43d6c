import { useEffect, useEffectEvent } from 'react';
import * as v from 'valibot';
import type { AssistantCapability } from '@/core/assistant/capabilities';
import type { AssistantIntent, CardPatch } from '@/core/assistant/turn';
import type { AssistantModel } from '@/core/assistant/useAssistant';

/** Which card of the turn an answer stands for. */
export interface AnswerPlace {
  readonly intent: AssistantIntent;
  readonly index: number;
}

export interface AnswerOptions {
  readonly navigate?: (path: string) => void;
}

/** The intent's arguments, when it calls this tool and they are what the tool takes. */
export function argsFor<Args>({ id, schema }: AssistantCapability<Args>, intent: AssistantIntent): Args | null {
  const parsed = intent.capability === id ? v.safeParse(schema, intent.args) : null;
  return parsed?.success ? parsed.output : null;
}

/**
 * Keeps the turn's record of a card up to date. What is undefined is not decided yet, and is left as it is. Every write
 * draws the card again, so the patch is compared by what it holds.
 */
export function useCardUpdates({ turn, updateCard }: AssistantModel, index: number, patch: CardPatch): void {
  const json = JSON.stringify({ ...patch, reasons: patch.reasons?.length ? patch.reasons : undefined });
  useEffect(() => {
    if (turn) updateCard(index, JSON.parse(json));
  }, [turn, updateCard, index, json]);
}

/** Does the work for each new key, and none for null. What was overtaken, or outlived its card, is dropped. */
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
