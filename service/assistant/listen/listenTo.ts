import * as v from 'valibot';
import type { WebSocket } from 'ws';
import { Problem, problemDocument } from '../../http/problem';
import type { Store } from '../../store/store';
import { gatewayProblem, gatewaySessionOf } from '../aiSessions';
import { assertCredit } from '../credits';
import { answerTurn, historySchema, questionSchema, turnIdSchema } from '../turns';
import { recognise, recogniserMissing } from './recognise';
import { Recording } from './recording';

export interface ListenOptions {
  /** The path of the speech recogniser, a program. Without it, spoken questions are refused. */
  readonly recogniser?: string;
  readonly startTimeoutMs?: number;
  readonly recogniserTimeoutMs?: number;
}

/**
 * The socket is closed if the recording has not ended after this time, e.g. because no more sound arrives. The longest
 * recording takes half of this time.
 */
const RECORDING_TIMEOUT_MS = 60_000;
const NORMAL_CLOSURE = 1000;

const startSchema = v.object({
  token: v.optional(v.string(), ''),
  turn_id: turnIdSchema,
  // The recogniser gets the language as an argument. Any other text could be taken for an option, e.g. "--help".
  lang: v.picklist(['ta-IN', 'hi-IN', 'en-IN']),
  history: historySchema,
  endpointing: v.optional(v.picklist(['manual', 'vad']), 'manual'),
  vad_silence_ms: v.optional(v.pipe(v.number(), v.minValue(500), v.maxValue(5000)), 1500),
});

const endSchema = v.object({ type: v.literal('end') });

const noSpeech = () => gatewayProblem(422, 'ai.no_speech', 'Nothing was heard.');

function checked<const Schema extends v.GenericSchema>(schema: Schema, value: unknown): v.InferOutput<Schema> {
  const result = v.safeParse(schema, value, { abortEarly: true });
  if (result.success) return result.output;
  throw new Problem(422, 'VALIDATION_FAILED', `Something is wrong with ${v.getDotPath(result.issues[0]) ?? 'this'}.`);
}

function parsed(frame: Buffer): unknown {
  try {
    return JSON.parse(frame.toString());
  } catch {
    throw new Problem(400, 'MALFORMED_BODY', 'The frame is not JSON.');
  }
}

/** Receives one spoken question on a socket, and answers it. Returns a function that stops this at once. */
export function listenTo(socket: WebSocket, store: Store, options: ListenOptions): () => void {
  const { recogniser, startTimeoutMs = 10_000, recogniserTimeoutMs = 20_000 } = options;
  const stopped = new AbortController();
  const send = (frame: object) => socket.send(JSON.stringify(frame));
  const refuseIn = (ms: number) => setTimeout(refuse, ms, new Problem(408, 'TOO_SLOW', 'Nothing more came.'));
  let limit = refuseIn(startTimeoutMs);
  let onFrame: ((frame: Buffer, isSound: boolean) => void) | null = begin;

  function stop() {
    onFrame = null;
    clearTimeout(limit);
    stopped.abort();
  }

  function endWith(frame: object) {
    send(frame);
    stop();
    socket.close(NORMAL_CLOSURE);
  }

  function refuse(error: unknown) {
    if (!stopped.signal.aborted) endWith({ type: 'error', problem: problemDocument(error) });
  }

  function begin(first: Buffer, firstIsSound: boolean) {
    if (firstIsSound) throw new Problem(400, 'MALFORMED_BODY', 'The start frame comes before any sound.');
    const start = checked(startSchema, parsed(first));
    const begunMs = Date.now();
    assertCredit(store, gatewaySessionOf(store, start.token).companyId, start.turn_id);
    if (!recogniser) throw recogniserMissing();
    const recording = new Recording(start.endpointing === 'vad' ? start.vad_silence_ms : null);
    clearTimeout(limit);
    limit = refuseIn(RECORDING_TIMEOUT_MS);

    const answer = async () => {
      if (!recording.hasSpeech) throw noSpeech();
      const sound = { wav: recording.wav(), lang: start.lang };
      const words = await recognise({
        program: recogniser,
        ...sound,
        timeoutMs: recogniserTimeoutMs,
        signal: stopped.signal,
      });
      if (stopped.signal.aborted) return;
      if (!words) throw noSpeech();
      const text = checked(questionSchema, words.replace(/\s+/g, ' '));
      send({ type: 'partial', text });
      send({ type: 'final', text });
      // Reads the session again: the user may have signed out, or lost the permission, while speaking.
      endWith({
        type: 'result',
        ...answerTurn(store, gatewaySessionOf(store, start.token, begunMs), { ...start, text }),
      });
    };

    onFrame = (frame, isSound) => {
      if (isSound) recording.add(frame);
      else checked(endSchema, parsed(frame));
      if (isSound && !recording.isOver) return;
      // Ignores all further frames: until the app gets the final text, it may go on sending sound.
      onFrame = null;
      clearTimeout(limit);
      answer().catch(refuse);
    };
  }

  socket.on('message', (frame: Buffer, isSound) => {
    try {
      onFrame?.(frame, isSound);
    } catch (error) {
      refuse(error);
    }
  });
  // A frame that is too large or broken closes the socket and raises this event. Without a listener, the error would
  // end the service.
  socket.on('error', stop);
  socket.on('close', stop);
  return stop;
}
