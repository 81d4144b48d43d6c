import dns from 'node:dns';
import { request as plainRequest } from 'node:http';
import { request as secureRequest } from 'node:https';
import { BlockList, isIP, type LookupFunction } from 'node:net';
import { Problem } from '../http/problem';
import { readReply, type TallyReply } from './replies';

const limits = { timeoutMs: 10_000, maxBytes: 8 * 1024 * 1024 };

const notSetUp = (why: string) => new Problem(409, 'TALLY_NOT_SET_UP', why);

// A hosted machine tells its own secrets at such an address. The list also knows an IPv4 address in its IPv6 form.
const linkLocal = new BlockList();
linkLocal.addSubnet('169.254.0.0', 16, 'ipv4');
linkLocal.addSubnet('fe80::', 10, 'ipv6');

const isLinkLocal = (address: string) => linkLocal.check(address, isIP(address) === 6 ? 'ipv6' : 'ipv4');
const linkLocalRefused = () => notSetUp('Tally cannot be reached at a link-local address.');

/** The address that a user typed, if the service may call it. */
export function tallyAddress(text: string): URL {
  if (text === '') throw notSetUp('No address is set for Tally.');
  const url = URL.parse(text);
  if (!url || !['http:', 'https:'].includes(url.protocol) || url.username || url.password) {
    throw notSetUp('The address of Tally must begin with http:// or https://, and hold no user or password.');
  }
  const host = url.hostname.replace(/^\[|\]$/g, '');
  if (isIP(host) && isLinkLocal(host)) throw linkLocalRefused();
  return url;
}

/** Judges the very addresses that are then connected to: asked twice, a name may answer differently. */
const lookupAllowed: LookupFunction = (host, options, answer) =>
  dns.lookup(host, options, (error, found, family) => {
    if (error) return answer(error, '');
    const addresses = typeof found === 'string' ? [found] : found.map(({ address }) => address);
    answer(addresses.some(isLinkLocal) ? linkLocalRefused() : null, found, family);
  });

const decoded = (bytes: Buffer) =>
  new TextDecoder(bytes[0] === 0xff || bytes[1] === 0 ? 'utf-16le' : 'utf-8').decode(bytes);

function post(url: URL, xml: string, { timeoutMs, maxBytes }: typeof limits): Promise<string> {
  return new Promise((resolve, reject) => {
    const request = (url.protocol === 'https:' ? secureRequest : plainRequest)(url, {
      method: 'POST',
      headers: { 'Content-Type': 'text/xml; charset=utf-8', 'Content-Length': Buffer.byteLength(xml) },
      agent: false,
      lookup: lookupAllowed,
    });
    const giveUp = () => request.destroy(new Error('given up'));
    const timer = setTimeout(giveUp, timeoutMs);
    request.on('error', reject);
    request.on('close', () => {
      clearTimeout(timer);
      // An answer that changes the protocol ends the request without a response or an error.
      setImmediate(() => reject(new Error('closed')));
    });
    request.on('response', (response) => {
      response.on('error', reject);
      // Tally says even its refusals with this status. A redirect is not followed: it could lead anywhere.
      if (response.statusCode !== 200) return giveUp();
      const chunks: Buffer[] = [];
      let size = 0;
      response.on('data', (chunk: Buffer) => {
        size += chunk.length;
        if (size > maxBytes) giveUp();
        else chunks.push(chunk);
      });
      response.on('end', () => size <= maxBytes && resolve(decoded(Buffer.concat(chunks))));
    });
    request.end(xml);
  });
}

/** Null when nothing answers, or something that is not Tally. Why is not told: it would map the service's network. */
export async function callTally(url: URL, xml: string, within = limits): Promise<TallyReply | null> {
  try {
    return readReply(await post(url, xml, within));
  } catch (error) {
    if (error instanceof Problem) throw error;
    return null;
  }
}
