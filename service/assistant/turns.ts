import * as v from 'valibot';
import type { Store } from '../store/store';
import type { GatewaySession } from './aiSessions';
import { chargeTurn, creditUsage } from './credits';
import { askBack } from './reading/askBack';
import { readQuestion } from './reading/readQuestion';

const MAX_QUESTION_LENGTH = 500;

export const turnIdSchema = v.pipe(v.string(), v.nonEmpty(), v.maxLength(64));

export const questionSchema = v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(MAX_QUESTION_LENGTH));

export const historySchema = v.optional(
  v.array(v.object({ role: v.picklist(['user', 'assistant']), content: v.string() })),
  [],
);

export const turnSchema = v.object({ turn_id: turnIdSchema, text: questionSchema, history: historySchema });

type Turn = v.InferOutput<typeof turnSchema>;

/**
 * The user's last question, if the assistant replied with a question of its own. Such a reply is plain text, while all
 * other replies are JSON lists.
 */
function askedBackAbout(history: Turn['history']): string | undefined {
  const [question, answer] = history.slice(-2);
  const askedBack = question?.role === 'user' && answer?.role === 'assistant' && !answer.content.startsWith('[');
  return askedBack && question.content.length <= MAX_QUESTION_LENGTH ? question.content : undefined;
}

/**
 * Answers a question, typed or spoken. The answer tells the app what to look up; this service reads no records for it.
 */
export function answerTurn(store: Store, { companyId, lang }: GatewaySession, { turn_id, text, history }: Turn) {
  const reading = readQuestion(text, askedBackAbout(history));
  chargeTurn(store, companyId, turn_id);
  return {
    ...('intents' in reading ? reading : { intents: [], clarify_text: askBack(reading.doubt, lang) }),
    level: 'rules',
    credits_left: creditUsage(store, companyId).credits_left_units,
  };
}
