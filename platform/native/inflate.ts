/**
 * Builds the decoding table of a Huffman code from the code length of each symbol. An entry is the symbol times 16,
 * plus its code length.
 */
function codeOf(lengths: readonly number[]): Uint16Array {
  const longest = Math.max(...lengths);
  const table = new Uint16Array(2 ** longest);
  for (let length = 1, code = 0; length <= longest; length++, code *= 2) {
    for (const [symbol, symbolLength] of lengths.entries()) {
      if (symbolLength !== length) continue;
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
 * Unpacks a zlib stream (RFC 1950 and 1951), for which the phone's JavaScript engine has no function. `size` is the
 * unpacked size. This is a generator, so that the caller can pause in between and let the app respond to taps.
 */
export function* inflate(packed: Uint8Array, size: number): Generator<void, Uint8Array> {
  const out = new Uint8Array(size);
  let written = 0;
  // Position in bits. The stream begins with a header of two bytes.
  let position = 16;

  /** Gives at least the next 17 bits without moving on. */
  function peek(): number {
    const at = position >> 3;
    return ((packed[at] ?? 0) | ((packed[at + 1] ?? 0) << 8) | ((packed[at + 2] ?? 0) << 16)) >> (position & 7);
  }

  function skip(count: number) {
    position += count;
    if (position > packed.length * 8) throw new Error('packed data ends early');
  }

  function bits(count: number): number {
    const value = peek() & (2 ** count - 1);
    skip(count);
    return value;
  }

  function symbol(code: Uint16Array): number {
    const entry = code[peek() & (code.length - 1)];
    if (!entry) throw new Error('packed data is broken');
    skip(entry & 15);
    return entry >> 4;
  }

  function readLengths(): [number[], number[]] {
    const [literals, distances, lengthCount] = [bits(5) + 257, bits(5) + 1, bits(4) + 4];
    const ofLengths = times(19, 0);
    for (const place of LENGTH_ORDER.slice(0, lengthCount)) ofLengths[place] = bits(3);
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

  /**
   * Decodes a length or distance from its symbol (`step`). A small symbol stands for one value. A larger one stands for
   * a range of values, and the next bits of the stream choose the value in this range: one bit for the first `run`
   * larger symbols, two bits for the next `run`, and so on.
   */
  function readRange(step: number, run: number): number {
    if (step < 2 * run) return step;
    const extra = Math.floor(step / run) - 1;
    return ((run + (step % run)) << extra) + bits(extra);
  }

  /** Unpacks the next symbols. False at the end of the block. */
  function unpackSome(literals: Uint16Array, distances: Uint16Array): boolean {
    for (let remaining = SYMBOLS_AT_ONCE; remaining > 0; remaining--) {
      const next = symbol(literals);
      if (next === END_OF_BLOCK) return false;
      if (next < END_OF_BLOCK) {
        out[written++] = next;
        continue;
      }
      const end = written + (next === 285 ? 258 : 3 + readRange(next - 257, 4));
      const distance = 1 + readRange(symbol(distances), 2);
      for (; written < end; written++) out[written] = out[written - distance] ?? 0;
    }
    return true;
  }

  function* codedBlock([literalLengths, distanceLengths]: [number[], number[]]) {
    const [literals, distances] = [codeOf(literalLengths), codeOf(distanceLengths)];
    while (unpackSome(literals, distances)) yield;
  }

  function storedBlock() {
    position = (position + 7) & ~7;
    const length = bits(16);
    skip(16 + length * 8);
    out.set(packed.subarray((position >> 3) - length, position >> 3), written);
    written += length;
  }

  for (let last = 0; !last; ) {
    last = bits(1);
    const kind = bits(2);
    if (kind === 0) storedBlock();
    else if (kind === 2) yield* codedBlock(readLengths());
    else yield* codedBlock([[...times(144, 8), ...times(112, 9), ...times(24, 7), ...times(8, 8)], times(30, 5)]);
    yield;
  }
  return out;
}
