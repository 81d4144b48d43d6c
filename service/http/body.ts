import type { Context } from 'hono';
import * as v from 'valibot';
import type { SignedIn } from '../auth/sessions';
import { askerAddress } from './askerAddress';
import { BodyRoom } from './bodyRoom';
import { Problem } from './problem';

const megabyte = 1024 * 1024;
/**
 * A body may contain one JSON value for each 16 bytes of its size limit. More values could need too much memory: a
 * parsed `{}` takes many times the memory of its text.
 */
const bytesPerValue = 16;
/**
 * Up to this length, the answer to an invalid body names all wrong fields. For a longer body it names only the first.
 */
const formLength = 4096;

/** Reads a JSON body and validates it against `schema`. Stops reading once the body exceeds `maxBytes`. */
export async function readBody<const S extends v.GenericSchema>(
  c: Context,
  schema: S,
  { maxBytes = megabyte }: { readonly maxBytes?: number } = {},
): Promise<v.InferOutput<S>> {
  const text = await readText(c, maxBytes).catch((error) => {
    if (error instanceof Problem) throw error;
    // Phones often lose their network during a request. As a `Problem` this does not reach the service's error log.
    throw new Problem(400, 'MALFORMED_BODY', 'The body broke off.');
  });
  if (hasMoreValues(text, maxBytes / bytesPerValue)) {
    throw new Problem(413, 'BODY_TOO_LARGE', 'The body holds too many values.');
  }
  const result = v.safeParse(schema, parsed(text), { abortEarly: text.length > formLength });
  if (result.success) return result.output;
  const errors = result.issues.map((issue) => ({ field: v.getDotPath(issue) ?? '', message: issue.message }));
  throw new Problem(422, 'VALIDATION_FAILED', 'Some fields are missing or wrong.', { errors });
}

/**
 * Counts the values without parsing the JSON, since parsing a long list of empty objects could use up the memory of the
 * process.
 */
function hasMoreValues(json: string, limit: number): boolean {
  if (json.length <= limit) return false;
  let values = 0;
  let inText = false;
  for (let index = 0; index < json.length && values <= limit; index += 1) {
    const char = json[index];
    if (char === '\\') index += 1;
    else if (char === '"') inText = !inText;
    else if (!inText && (char === ',' || char === '{' || char === '[')) values += 1;
  }
  return values > limit;
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    throw new Problem(400, 'MALFORMED_BODY', 'The body is not JSON.');
  }
}

async function readText(c: Context<{ Variables: Partial<SignedIn> }>, maxBytes: number): Promise<string> {
  const decoder = new TextDecoder();
  const room = new BodyRoom(c.get('user')?.id ?? askerAddress(c));
  let text = '';
  let size = 0;
  try {
    for await (const part of c.req.raw.body ?? []) {
      size += part.byteLength;
      if (size > maxBytes) throw new Problem(413, 'BODY_TOO_LARGE', `At most ${maxBytes} bytes are taken.`);
      room.take(part.byteLength);
      text += decoder.decode(part, { stream: true });
    }
  } finally {
    room.free();
  }
  return text + decoder.decode();
}
