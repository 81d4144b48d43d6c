import { GatewayError, gatewayAddress } from '../assistant/gateway';
import type { ThreadMessage, TurnReply } from '../assistant/turn';

export type VoiceLang = 'ta-IN' | 'hi-IN' | 'en-IN';

/**
 * Who decides that the speech has ended: the app ("manual"), or the gateway when it hears silence ("vad", voice
 * activity detection).
 */
export type Endpointing = 'manual' | 'vad';

/** The first message on the listen socket. Its token is the only authentication. */
export interface ListenStartFrame {
  readonly token: string;
  readonly turn_id: string;
  readonly lang: VoiceLang;
  readonly history: readonly ThreadMessage[];
  readonly endpointing: Endpointing;
  readonly vad_silence_ms?: number;
}

export const LISTEN_END_FRAME = '{"type":"end"}';

/** A message that the gateway sends on the listen socket. */
export type ListenFrame =
  | { readonly type: 'partial' | 'final'; readonly text: string }
  | { readonly type: 'result'; readonly reply: TurnReply }
  | { readonly type: 'error'; readonly error: GatewayError };

export const listenUrl = (gatewayUrl: string) => gatewayAddress(gatewayUrl, '/v1/listen').replace(/^http/, 'ws');

const tags = new Map<string, VoiceLang>([
  ['ta', 'ta-IN'],
  ['hi', 'hi-IN'],
  ['en', 'en-IN'],
]);

/** The first of the languages that speech recognition supports, or else the locale's language, or else Tamil. */
export function voiceLang(languages: readonly string[], locale = ''): VoiceLang {
  const supported = [...languages, locale].map((code) => tags.get(code.toLowerCase().split(/[-_]/)[0] ?? ''));
  return supported.find(Boolean) ?? 'ta-IN';
}

function parsed(text: string) {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

const isText = (value: unknown) => typeof value === 'string';

/**
 * Reads a message from the gateway. Returns null if the message is invalid, or if this version of the app does not know
 * its type.
 */
export function readListenFrame(text: string): ListenFrame | null {
  const frame = parsed(text);
  switch (frame?.type) {
    case 'partial':
      return isText(frame.text) ? { type: 'partial', text: frame.text } : null;
    case 'final':
      return { type: 'final', text: isText(frame.text) ? frame.text : '' };
    case 'result':
      return { type: 'result', reply: frame };
    case 'error': {
      const { code, type, status } = frame.problem ?? {};
      const error = new GatewayError(typeof status === 'number' ? status : 500, [code, type].find(isText));
      return { type: 'error', error };
    }
    default:
      return null;
  }
}
