import { createStore, type StoreApi } from 'zustand/vanilla';
import type { AiSession } from '../api/assistant';
import { NetworkError } from '../api/errors';
import type { AssistantStore } from '../assistant/assistantStore';
import { spentSessionCodes } from '../assistant/gateway';
import type { AudioCapture, PlatformAudio, PlatformWebSocket, SocketHandle } from '../device/platform';
import {
  type Endpointing,
  LISTEN_END_FRAME,
  type ListenFrame,
  type ListenStartFrame,
  listenUrl,
  readListenFrame,
  type VoiceLang,
} from './listenProtocol';
import { oneShotTimer, type SetTimer } from './setTimer';

type VoicePhase = 'idle' | 'starting' | 'listening' | 'transcribing' | 'thinking';

type VoiceNotice = 'assistant_noSpeech' | 'assistant_micDenied';

export interface VoiceState {
  readonly phase: VoicePhase;
  /** The words recognized so far. */
  readonly transcript: string;
  /** Shown instead of an answer, until the next question. */
  readonly notice: VoiceNotice | null;
  readonly start: (options?: { readonly endpointing?: Endpointing }) => Promise<void>;
  /** Ends the recording, and waits for the recognized words. */
  readonly stop: () => void;
  readonly cancel: () => void;
}

interface VoiceStoreOptions {
  readonly assistant: Pick<AssistantStore, 'getState'>;
  readonly audio: Pick<PlatformAudio, 'stream'>;
  readonly socket: PlatformWebSocket;
  readonly newId: () => string;
  readonly lang: () => VoiceLang;
  readonly vadSilenceMs?: () => number | undefined;
  readonly onFinal?: (words: string) => void;
  readonly maxMs?: number;
  readonly setTimer?: SetTimer;
}

/** One spoken question. Events of its socket and microphone arrive in any order, even after it has ended. */
interface Attempt {
  readonly turnId: string;
  /** Audio that was recorded before the socket was open. */
  readonly queue: Uint8Array[];
  done?: boolean;
  /** The recording must end: the user has stopped it, its time is over, or the gateway has all words. */
  stopped?: boolean;
  /** The start message was sent. */
  open?: boolean;
  /** The gateway accepts no more audio, because the end message was sent or the final words have arrived. */
  sealed?: boolean;
  /** The assistant shows "thinking". If this question ends without a result, the assistant's state must be reset. */
  awaitsResult?: boolean;
  connection?: SocketHandle;
  recording?: AudioCapture;
  cancelTimer?: () => void;
}

interface Ending {
  readonly close?: boolean;
  readonly keepTranscript?: boolean;
  readonly notice?: VoiceNotice;
}

/** A recording ends after this time, in case the user forgets to turn the microphone off. */
const RECORDING_CAP_MS = 30_000;
const NORMAL_CLOSURE = 1000;

const sessionEndingCodes = [...spentSessionCodes, 'ai.unauthorized'];

function sendEnd(attempt: Attempt) {
  if (!attempt.open || attempt.sealed) return;
  attempt.sealed = true;
  attempt.connection?.send(LISTEN_END_FRAME);
}

function sendChunk(attempt: Attempt, bytes: Uint8Array) {
  if (attempt.done || attempt.sealed) return;
  if (attempt.open) attempt.connection?.send(bytes);
  else attempt.queue.push(bytes);
}

function sendStart(attempt: Attempt, frame: ListenStartFrame) {
  if (attempt.done || !attempt.connection) return;
  attempt.connection.send(JSON.stringify(frame));
  attempt.open = true;
  for (const chunk of attempt.queue.splice(0)) sendChunk(attempt, chunk);
  if (attempt.stopped) sendEnd(attempt);
}

function hangUp({ connection }: Attempt) {
  try {
    connection?.close(NORMAL_CLOSURE, 'done');
  } catch {
    // An error is ignored: the question is over in any case.
  }
}

/** Sends one spoken question at a time to the gateway, and passes the reply to the assistant. */
export function createVoiceStore(options: VoiceStoreOptions): StoreApi<VoiceState> {
  const { audio, socket, newId, onFinal, maxMs = RECORDING_CAP_MS, setTimer = oneShotTimer } = options;
  const assistant = () => options.assistant.getState();
  let current: Attempt | null = null;

  return createStore<VoiceState>((set, get) => {
    function finish(attempt: Attempt, { close = true, keepTranscript = false, notice }: Ending = {}) {
      if (attempt.done) return;
      attempt.done = true;
      attempt.cancelTimer?.();
      attempt.recording?.cancel();
      if (close) hangUp(attempt);
      if (attempt.awaitsResult) assistant().clear();
      current = null;
      set({ phase: 'idle', transcript: keepTranscript ? get().transcript : '', notice: notice ?? null });
    }

    function fail(attempt: Attempt, error: unknown, ending?: Ending) {
      if (attempt.done) return;
      attempt.awaitsResult = false;
      assistant().fail(error);
      finish(attempt, ending);
    }

    function handleFrame(attempt: Attempt, session: AiSession, frame: ListenFrame | null) {
      if (attempt.done || !frame) return;
      switch (frame.type) {
        case 'partial':
          return set({ transcript: frame.text });
        case 'final':
          Object.assign(attempt, { stopped: true, sealed: true, awaitsResult: true });
          attempt.cancelTimer?.();
          attempt.recording?.cancel();
          set({ phase: 'thinking', transcript: frame.text });
          onFinal?.(frame.text);
          return assistant().thinking();
        case 'result':
          attempt.awaitsResult = false;
          assistant().answer(attempt.turnId, get().transcript, frame.reply, session, 'voice');
          return finish(attempt, { keepTranscript: true });
        case 'error':
          if (frame.error.code === 'ai.no_speech') return finish(attempt, { notice: 'assistant_noSpeech' });
          if (sessionEndingCodes.includes(frame.error.code ?? '')) assistant().dropSession();
          return fail(attempt, frame.error);
      }
    }

    function connect(attempt: Attempt, session: AiSession, endpointing: Endpointing) {
      const frame: ListenStartFrame = {
        token: session.token,
        turn_id: attempt.turnId,
        lang: options.lang(),
        history: assistant().history(),
        endpointing,
        vad_silence_ms: options.vadSilenceMs?.(),
      };
      attempt.connection = socket(listenUrl(session.gatewayUrl), {
        onOpen: () => sendStart(attempt, frame),
        onMessage: (text) => handleFrame(attempt, session, readListenFrame(text)),
        onClose: () => fail(attempt, new NetworkError('listen socket closed'), { close: false }),
        onError: () => fail(attempt, new NetworkError('listen socket error')),
      });
    }

    function endRecording(attempt: Attempt) {
      // `stop` sends the last, shorter chunk, which must go before the end message.
      attempt.recording?.stop();
      sendEnd(attempt);
      set({ phase: 'transcribing' });
    }

    async function record(attempt: Attempt) {
      try {
        attempt.recording = await audio.stream({ maxMs, onChunk: (bytes) => sendChunk(attempt, bytes) });
      } catch {
        return finish(attempt, { notice: 'assistant_micDenied' });
      }
      if (attempt.done || attempt.awaitsResult) return attempt.recording.cancel();
      if (attempt.stopped) return endRecording(attempt);
      attempt.cancelTimer = setTimer(get().stop, maxMs);
      set({ phase: 'listening' });
    }

    return {
      phase: 'idle',
      transcript: '',
      notice: null,

      async start({ endpointing = 'manual' } = {}) {
        if (current || assistant().status === 'hidden') return;
        const attempt: Attempt = { turnId: newId(), queue: [] };
        current = attempt;
        set({ phase: 'starting', transcript: '', notice: null });
        assistant().clear();
        try {
          const session = await assistant().session();
          if (!attempt.done) connect(attempt, session, endpointing);
        } catch (error) {
          fail(attempt, error, { close: false });
        }
        if (!attempt.done) await record(attempt);
      },

      stop() {
        if (!current || current.stopped) return;
        current.stopped = true;
        current.cancelTimer?.();
        // If the microphone is still starting, `record` stops it once it is ready.
        if (current.recording) endRecording(current);
      },

      cancel() {
        if (current) finish(current);
      },
    };
  });
}
