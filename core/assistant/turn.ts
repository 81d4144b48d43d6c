/** One call of a tool, as the gateway proposes it. The tool checks the arguments itself. */
export interface AssistantIntent {
  readonly capability: string;
  readonly args: Readonly<Record<string, unknown>>;
}

export interface AssistantTurn {
  readonly id: string;
  /** The question, typed or heard. */
  readonly text: string;
  /** The gateway's own word; the device does not read it. */
  readonly level: string;
  readonly intents: readonly AssistantIntent[];
  readonly source: 'text' | 'voice';
}

/** Why a card needed the user. */
export type CardReason = 'unsupported' | 'name_unclear' | 'missing_param';

/** Why a card could not give its answer. */
export type CardEndReason = 'offline' | 'not_allowed' | 'report_failed' | 'not_found';

/** What became of one intent of the turn. */
export interface AnswerCard {
  readonly intent: AssistantIntent;
  /** The intent as the user wants it after their changes. */
  readonly final: AssistantIntent;
  readonly edited: boolean;
  readonly status: 'open' | 'viewed' | 'dropped';
  readonly reasons?: readonly CardReason[];
  readonly endReason?: CardEndReason | null;
  /** What is said aloud. Absent while the card has not decided; null when it has nothing to say. */
  readonly sentence?: string | null;
}

export type CardPatch = Partial<Omit<AnswerCard, 'intent' | 'status'>>;

/** `hidden` is for a user whom the service has refused the assistant. */
export type AssistantStatus =
  'idle' | 'thinking' | 'answer' | 'clarify' | 'error' | 'unavailable' | 'busy' | 'noCredits' | 'hidden';

export interface ThreadMessage {
  readonly role: 'user' | 'assistant';
  /** The question; or the intents as JSON text, or else the question that was asked back. */
  readonly content: string;
}

export interface TurnRequest {
  readonly turn_id: string;
  readonly text: string;
  readonly history: readonly ThreadMessage[];
}

/** Comes from outside, so nothing in it is taken on trust. */
export interface TurnReply {
  readonly intents?: unknown;
  readonly clarify_text?: unknown;
  readonly level?: unknown;
  readonly credits_left?: unknown;
}

export type OutcomeKind = 'accepted' | 'edited' | 'undone' | 'abandoned';

export interface TurnOutcome {
  readonly turn_id: string;
  readonly outcome: OutcomeKind;
  readonly final_intents?: readonly AssistantIntent[];
  readonly reasons?: readonly string[];
}

export function readIntents(value: unknown): AssistantIntent[] {
  if (!Array.isArray(value)) return [];
  return value.flatMap((item) =>
    typeof item?.capability === 'string' ? [{ capability: item.capability, args: item.args ?? {} }] : [],
  );
}
