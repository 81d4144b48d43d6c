import type { Context } from 'hono';
import * as v from 'valibot';
import { Problem } from './problem';

const megabyte = 1024 * 1024;

/** Reads a JSON body and holds it to its schema. Larger than `maxBytes` it is not read to its end. */
export async function readBody<const S extends v.GenericSchema>(
  c: Context,
  schema: S,
  { maxBytes = megabyte }: { readonly maxBytes?: number } = {},
): Promise<v.InferOutput<S>> {
  const text = await readText(c, maxBytes).catch((error) => {
    if (error instanceof Problem) throw error;
    // Phones lose their network all the time, which is nothing for the service's log.
    throw new Problem(400, 'MALFORMED_BODY', 'The body broke off.');
  });
  const result = v.safeParse(schema, parsed(text));
  if (result.success) return result.output;
  const errors = result.issues.map((issue) => ({ field: v.getDotPath(issue) ?? '', message: issue.message }));
  throw new Problem(422, 'VALIDATION_FAILED', 'Some fields are missing or wrong.', { errors });
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    throw new Problem(400, 'MALFORMED_BODY', 'The body is not JSON.');
  }
}

async function readText(c: Context, maxBytes: number): Promise<string> {
  const decoder = new TextDecoder();
  let text = '';
  let size = 0;
  for await (const part of c.req.raw.body ?? []) {
    size += part.byteLength;
    if (size > maxBytes) throw new Problem(413, 'BODY_TOO_LARGE', `At most ${maxBytes} bytes are taken.`);
    text += decoder.decode(part, { stream: true });
  }
  return text + decoder.decode();
}
