import type { Context } from 'hono';

interface NodeBindings {
  readonly incoming?: { readonly socket: { readonly remoteAddress?: string } };
}

/**
 * IP address of the sender. Empty in tests that set none. Headers such as X-Forwarded-For are ignored, because anybody
 * can set them.
 */
export const askerAddress = ({ env }: Context): string =>
  ((env as NodeBindings | undefined)?.incoming?.socket.remoteAddress ?? '').replace(/^::ffff:/, '');

/** Whether an IP address stands for this PC itself, like 127.0.0.1. */
export const isHere = (address: string) => address === '::1' || address.startsWith('127.');
