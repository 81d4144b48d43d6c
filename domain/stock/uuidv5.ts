import { v5 } from 'uuid';

function namespaceBytes(namespace: string): Uint8Array {
  const digits = namespace.replaceAll('-', '');
  if (!/^[\da-f]{32}$/i.test(digits)) throw new Error(`not a uuid: ${namespace}`);
  return Uint8Array.from({ length: 16 }, (_, index) => Number.parseInt(digits.slice(index * 2, index * 2 + 2), 16));
}

// Encodes text as UTF-8. The encoders of JavaScript engines refuse half a surrogate pair or replace it by U+FFFD, which
// would give two different names the same id.
function utf8(text: string): Uint8Array {
  const bytes: number[] = [];
  const tail = (code: number, shift: number) => 0x80 | ((code >> shift) & 0x3f);
  for (const character of text) {
    const code = character.codePointAt(0) ?? 0;
    if (code < 0x80) bytes.push(code);
    else if (code < 0x800) bytes.push(0xc0 | (code >> 6), tail(code, 0));
    else if (code < 0x10000) bytes.push(0xe0 | (code >> 12), tail(code, 6), tail(code, 0));
    else bytes.push(0xf0 | (code >> 18), tail(code, 12), tail(code, 6), tail(code, 0));
  }
  return Uint8Array.from(bytes);
}

/** Computes the id (UUID version 5) of a name within a namespace. It is the same on every device. */
export function uuidv5(namespace: string, name: string): string {
  return v5(utf8(name), namespaceBytes(namespace));
}
