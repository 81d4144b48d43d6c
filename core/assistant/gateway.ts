import type { AiSession } from '../api/assistant';
import { ApiError } from '../api/errors';
import type { PlatformFetch } from '../device/platform';
import type { AssistantStatus, TurnOutcome, TurnReply, TurnRequest } from './turn';

/** The gateway answered, and said no. */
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

/** The refusals that say that a session is used up, while the user may have another. */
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

/** What the status of a failure leaves open. */
export type AssistantTrouble = 'typedOffline' | 'outdated';

/** Whoever has typed cannot be told to type instead, nor whose app is too old to use other words. */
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
