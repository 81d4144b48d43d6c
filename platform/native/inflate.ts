/** A Huffman code by the lengths of its symbols: what the next bits stand for, as the symbol and in the lowest 4 bits its length. */
function codeOf(lengths: readonly number[]): Uint16Array {
  const longest = Math.max(...lengths);
  const table = new Uint16Array(2 ** longest);
  for (let length = 1, code = 0; length <= longest; length++, code *= 2) {
    for (const [symbol, its] of lengths.entries()) {
      if (its !== length) continue;
      let at = 0;
      for (let bit = 0; bit < length; bit++) at |= ((code >> bit) & 1) << (length - 1 - bit);
      for (; at < table.length; at += 2 ** length) table[at] = symbol * 16 + length;
      code++;
    }
  }
  return table;
}

const times = (count: number, length: number) => Array<number>(count).fill(length);
const LENGTH_ORDER = [16, 17, 18, 0, 8, 7, 9, 6, 10, 5, 11, 4, 12, 3, 13, 2, 14, 1, 15];
const END_OF_BLOCK = 256;
const SYMBOLS_AT_ONCE = 200;

/**
 * Unpacks a zlib stream (RFC 1950, 1951) of a known size. The phone's engine has no unpacker of its own. Pauses now and then,
 * so that a tap need not wait for the end.
 */
export function* inflate(packed: Uint8Array, size: number): Generator<void, Uint8Array> {
  const out = new Uint8Array(size);
  let written = 0;
  // The stream's head takes two bytes.
  let position = 16;

  /** At least the next 17 bits. */
  function ahead(): number {
    const at = position >> 3;
    return ((packed[at] ?? 0) | ((packed[at + 1] ?? 0) << 8) | ((packed[at + 2] ?? 0) << 16)) >> (position & 7);
  }

  function take(count: number) {
    position += count;
    if (position > packed.length * 8) throw new Error('packed data ends early');
  }

  function bits(count: number): number {
    const value = ahead() & (2 ** count - 1);
    take(count);
    return value;
  }

  function symbol(code: Uint16Array): number {
    const found = code[ahead() & (code.length - 1)];
    if (!found) throw new Error('packed data is broken');
    take(found & 15);
    return found >> 4;
  }

  function ownLengths(): [number[], number[]] {
    const [literals, distances, given] = [bits(5) + 257, bits(5) + 1, bits(4) + 4];
    const ofLengths = times(19, 0);
    for (const place of LENGTH_ORDER.slice(0, given)) ofLengths[place] = bits(3);
    const code = codeOf(ofLengths);
    const lengths: number[] = [];
    while (lengths.length < literals + distances) {
      const next = symbol(code);
      if (next < 16) lengths.push(next);
      else if (next === 16) lengths.push(...times(3 + bits(2), lengths.at(-1) ?? 0));
      else lengths.push(...times(next === 17 ? 3 + bits(3) : 11 + bits(7), 0));
    }
    return [lengths.slice(0, literals), lengths.slice(literals)];
  }

  /** Lengths and distances come in runs of `run` symbols, each run with one more bit after it than the last. */
  function ranged(step: number, run: number): number {
    if (step < 2 * run) return step;
    const extra = Math.floor(step / run) - 1;
    return ((run + (step % run)) << extra) + bits(extra);
  }

  /** False at the end of the block. */
  function goesOn(literals: Uint16Array, distances: Uint16Array): boolean {
    for (let left = SYMBOLS_AT_ONCE; left > 0; left--) {
      const next = symbol(literals);
      if (next === END_OF_BLOCK) return false;
      if (next < END_OF_BLOCK) {
        out[written++] = next;
        continue;
      }
      const end = written + (next === 285 ? 258 : 3 + ranged(next - 257, 4));
      const back = 1 + ranged(symbol(distances), 2);
      for (; written < end; written++) out[written] = out[written - back] ?? 0;
    }
    return true;
  }

  function* codedBlock([literalLengths, distanceLengths]: [number[], number[]]) {
    const [literals, distances] = [codeOf(literalLengths), codeOf(distanceLengths)];
    while (goesOn(literals, distances)) yield;
  }

  function storedBlock() {
    position = (position + 7) & ~7;
    const length = bits(16);
    take(16 + length * 8);
    out.set(packed.subarray((position >> 3) - length, position >> 3), written);
    written += length;
  }

  for (let last = 0; !last; ) {
    last = bits(1);
    const kind = bits(2);
    if (kind === 0) storedBlock();
    else if (kind === 2) yield* codedBlock(ownLengths());
    else yield* codedBlock([[...times(144, 8), ...times(112, 9), ...times(24, 7), ...times(8, 8)], times(30, 5)]);
    yield;
  }
  return out;
}
