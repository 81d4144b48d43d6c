import type { AiSession } from '../api/assistant';
import { ApiError } from '../api/errors';
import type { PlatformFetch } from '../device/platform';
import type { AssistantStatus, TurnOutcome, TurnReply, TurnRequest } from './turn';

/** The gateway answered with an error. */
export class GatewayError extends Error {
  override name = 'GatewayError';
  readonly status: number;
  readonly code?: string;

  constructor(status: number, code?: string) {
    super(`GatewayError(${status} ${code ?? ''})`);
    this.status = status;
    this.code = code;
  }
}

/** The gateway's error codes for a session that can't be used any more. A new session can replace it. */
export const spentSessionCodes: readonly string[] = ['ai.session_expired', 'ai.session_closed', 'ai.turn_cap'];

export const isRenewable = (error: unknown): boolean =>
  error instanceof GatewayError && (error.status === 401 || spentSessionCodes.includes(error.code ?? ''));

export function assistantErrorStatus(error: unknown): AssistantStatus {
  if (!(error instanceof ApiError || error instanceof GatewayError)) return 'unavailable';
  const { status, code } = error;
  if (status === 403) return 'hidden';
  if (status === 402 || code === 'ai.quota') return 'noCredits';
  if (status >= 500 || code === 'ai.unavailable' || code === 'ai.timeout') return 'busy';
  return 'error';
}

/** Failures that need a message of their own: a typed question could not be sent, or the app is outdated. */
export type AssistantTrouble = 'typedOffline' | 'outdated';

/**
 * Returns null if the message for the error's `AssistantStatus` fits. The message for "unavailable" does not fit a
 * typed question, since it suggests typing.
 */
export function assistantTrouble(error: unknown, typed: boolean): AssistantTrouble | null {
  if ((error instanceof ApiError || error instanceof GatewayError) && error.status === 426) return 'outdated';
  return typed && assistantErrorStatus(error) === 'unavailable' ? 'typedOffline' : null;
}

export const gatewayAddress = (gatewayUrl: string, path: string) => `${gatewayUrl.replace(/\/+$/, '')}${path}`;

export async function callGateway(
  fetch: PlatformFetch,
  { gatewayUrl, token }: AiSession,
  path: '/v1/turn' | '/v1/outcome',
  body: TurnRequest | TurnOutcome,
): Promise<TurnReply | null> {
  const response = await fetch(gatewayAddress(gatewayUrl, path), {
    method: 'POST',
    headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });
  if (response.ok) return (await response.json()) as TurnReply | null;
  const problem = (await response.json().catch(() => null)) as { type?: unknown; code?: unknown } | null;
  const code = problem?.type ?? problem?.code;
  throw new GatewayError(response.status, typeof code === 'string' ? code : undefined);
}
