import { GatewayError, gatewayAddress } from '../assistant/gateway';
import type { ThreadMessage, TurnReply } from '../assistant/turn';

export type VoiceLang = 'ta-IN' | 'hi-IN' | 'en-IN';

/** Who says that the speech has ended: the app, or the gateway when it hears silence. */
export type Endpointing = 'manual' | 'vad';

/** The first frame on the listen socket, and its only credential. */
export interface ListenStartFrame {
  readonly token: string;
  readonly turn_id: string;
  readonly lang: VoiceLang;
  readonly history: readonly ThreadMessage[];
  readonly endpointing: Endpointing;
  readonly vad_silence_ms?: number;
}

export const LISTEN_END_FRAME = '{"type":"end"}';

/** What the gateway says on the listen socket. */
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

/** The first of the languages, or else the locale, that can be listened to. */
export function voiceLang(languages: readonly string[], locale = ''): VoiceLang {
  const known = [...languages, locale].map((code) => tags.get(code.toLowerCase().split(/[-_]/)[0] ?? ''));
  return known.find(Boolean) ?? 'ta-IN';
}

function parsed(text: string) {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

const isText = (value: unknown) => typeof value === 'string';

/** Null for a frame that says nothing this app knows. */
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
