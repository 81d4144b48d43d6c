import { request as plainRequest } from 'node:http';
import { request as secureRequest } from 'node:https';
import { isHere } from '../http/askerAddress';
import { Problem } from '../http/problem';
import { readReply, type TallyReply } from './replies';

const limits = { timeoutMs: 10_000, maxBytes: 8 * 1024 * 1024 };

const notSetUp = (why: string) => new Problem(409, 'TALLY_NOT_SET_UP', why);

/**
 * Checks the address at which Tally answers, and drops its path. Members who may change the settings could otherwise
 * make the service call any address in its network. So Tally must run on the service's own PC, or on the host that
 * `KELVARA_TALLY` names.
 */
export function tallyAddress(text: string, namedHost = process.env.KELVARA_TALLY): URL {
  if (text === '') throw notSetUp('No address is set for Tally.');
  const url = URL.parse(text);
  if (!url || !['http:', 'https:'].includes(url.protocol) || url.username || url.password) {
    throw notSetUp('The address of Tally must begin with http:// or https://, and hold no user or password.');
  }
  const host = url.hostname.replace(/^\[|\]$/g, '');
  if (host !== 'localhost' && !isHere(host) && host !== namedHost?.toLowerCase()) {
    throw notSetUp(
      `Tally is called on the PC of the service. For ${host}, start the service with KELVARA_TALLY=${host}.`,
    );
  }
  return new URL(url.origin);
}

const decoded = (bytes: Buffer) =>
  new TextDecoder(bytes[0] === 0xff || bytes[1] === 0 ? 'utf-16le' : 'utf-8').decode(bytes);

function post(url: URL, xml: string, { timeoutMs, maxBytes }: typeof limits): Promise<string> {
  return new Promise((resolve, reject) => {
    const request = (url.protocol === 'https:' ? secureRequest : plainRequest)(url, {
      method: 'POST',
      headers: { 'Content-Type': 'text/xml; charset=utf-8', 'Content-Length': Buffer.byteLength(xml) },
      agent: false,
    });
    const giveUp = () => request.destroy(new Error('given up'));
    const timer = setTimeout(giveUp, timeoutMs);
    request.on('error', reject);
    request.on('close', () => {
      clearTimeout(timer);
      // A response that switches to another protocol ends the request without a "response" or "error" event.
      setImmediate(() => reject(new Error('closed')));
    });
    request.on('response', (response) => {
      response.on('error', reject);
      // Tally answers with status 200 even if it refuses a request. A redirect is not followed, since it could lead to
      // any address.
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

/**
 * Sends a request to Tally. Returns null if nothing answers, or something other than Tally. The cause is not reported,
 * since users could otherwise probe the service's network.
 */
export async function callTally(url: URL, xml: string, within = limits): Promise<TallyReply | null> {
  try {
    return readReply(await post(url, xml, within));
  } catch (error) {
    if (error instanceof Problem) throw error;
    return null;
  }
}
