/** Something that the assistant shall do: a capability, e.g. "report.run", with its arguments. */
export interface AssistantIntent {
  readonly capability: string;
  readonly args: Readonly<Record<string, unknown>>;
}

export interface AssistantTurn {
  readonly id: string;
  /** The typed or spoken question. */
  readonly text: string;
  /** Sent by the gateway, but not used by the app. */
  readonly level: string;
  readonly intents: readonly AssistantIntent[];
  readonly source: 'text' | 'voice';
}

/** Why a card could not answer right away. */
export type CardReason = 'unsupported' | 'name_unclear' | 'missing_param';

/** Why a card could not show an answer. */
export type CardEndReason = 'offline' | 'not_allowed' | 'report_failed' | 'not_found';

/** An intent of the turn, and what the user did with it. */
export interface AnswerCard {
  readonly intent: AssistantIntent;
  /** The intent with the user's changes. */
  readonly final: AssistantIntent;
  readonly edited: boolean;
  readonly status: 'open' | 'viewed' | 'dropped';
  readonly reasons?: readonly CardReason[];
  readonly endReason?: CardEndReason | null;
  /** The text to read aloud. Undefined while it is not known yet; null if there is nothing to say. */
  readonly sentence?: string | null;
}

export type CardPatch = Partial<Omit<AnswerCard, 'intent' | 'status'>>;

/** `hidden` means that the service does not allow the assistant for this user. */
export type AssistantStatus =
  'idle' | 'thinking' | 'answer' | 'clarify' | 'error' | 'unavailable' | 'busy' | 'noCredits' | 'hidden';

export interface ThreadMessage {
  readonly role: 'user' | 'assistant';
  /** The user's question, or the assistant's reply. Intents are stored as JSON text. */
  readonly content: string;
}

export interface TurnRequest {
  readonly turn_id: string;
  readonly text: string;
  readonly history: readonly ThreadMessage[];
}

/** The gateway's reply. Each field must be checked before use. */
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
