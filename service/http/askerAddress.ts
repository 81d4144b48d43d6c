import type { Context } from 'hono';

interface NodeBindings {
  readonly incoming?: { readonly socket: { readonly remoteAddress?: string } };
}

/** Where a request comes from; empty in a test that has no network. What a header says of it anybody could write. */
export const askerAddress = ({ env }: Context): string =>
  ((env as NodeBindings | undefined)?.incoming?.socket.remoteAddress ?? '').replace(/^::ffff:/, '');

/** Somebody who sits at the very PC on which the service runs. */
export const isHere = (address: string) => address === '::1' || address.startsWith('127.');
