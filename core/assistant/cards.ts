import type { AnswerCard, AssistantIntent, AssistantTurn, CardPatch, OutcomeKind } from './turn';

interface AnswersOutcome {
  readonly outcome: OutcomeKind;
  readonly finalIntents?: readonly AssistantIntent[];
  readonly reasons: readonly string[];
}

const keptOf = (cards: readonly AnswerCard[]) => cards.filter((card) => card.status !== 'dropped');

const callOf = ({ capability, args }: AssistantIntent) => JSON.stringify([capability, args]);

/** Returns the same object if the patch changes nothing, so that the store then stays unchanged. */
export function patchedCard(card: AnswerCard, patch: CardPatch): AnswerCard {
  const reasons = patch.reasons ? [...new Set([...(card.reasons ?? []), ...patch.reasons])] : card.reasons;
  const next = { ...card, ...patch, reasons };
  const same =
    callOf(next.final) === callOf(card.final) &&
    next.edited === card.edited &&
    next.sentence === card.sentence &&
    (next.reasons?.length ?? 0) === (card.reasons?.length ?? 0) &&
    (next.endReason ?? null) === (card.endReason ?? null);
  return same ? card : next;
}

/**
 * What the user did with the cards of a turn. `manner` is "closed" if the answers were closed, and absent if the last
 * open card has ended.
 */
export function answersOutcome(cards: readonly AnswerCard[], manner?: 'closed'): AnswersOutcome {
  const reasons = [
    ...new Set(cards.flatMap(({ reasons = [], endReason }) => [...reasons, ...(endReason ? [endReason] : [])])),
  ];
  const kept = keptOf(cards);
  if (kept.length === 0) return { outcome: 'undone', reasons };
  if (manner === 'closed' && !kept.some((card) => card.status === 'viewed')) return { outcome: 'abandoned', reasons };
  const edited = kept.length < cards.length || kept.some((card) => card.edited);
  return { outcome: edited ? 'edited' : 'accepted', finalIntents: kept.map((card) => card.final), reasons };
}

/**
 * The text to read aloud for all cards that were not dropped. Undefined until each of them has its sentence; null if
 * there is nothing to say.
 */
export function spokenSummary(cards: readonly AnswerCard[]): string | null | undefined {
  const sentences = keptOf(cards).map((card) => card.sentence);
  if (sentences.includes(undefined)) return undefined;
  return sentences.filter(Boolean).join(' ') || null;
}

/** The text to read aloud now, or null. Only answers to spoken questions are read, and each only once. */
export function speakNow(turn: AssistantTurn | null, summary: string | null | undefined, spokenTurnId: string | null) {
  return turn?.source === 'voice' && turn.id !== spokenTurnId && summary ? summary : null;
}
