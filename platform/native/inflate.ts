/** A Huffman code by the lengths of its symbols: how many there are of each length, and the symbols in the code's order. */
function codeOf(lengths: readonly number[]) {
  const counts = Array.from({ length: 16 }, (_, bits) => lengths.filter((length) => length === bits).length);
  const used = lengths.map((_, symbol) => symbol).filter((symbol) => lengths[symbol] !== 0);
  return { counts, symbols: used.sort((a, b) => (lengths[a] ?? 0) - (lengths[b] ?? 0) || a - b) };
}

const times = (count: number, length: number) => Array<number>(count).fill(length);
const LENGTH_ORDER = [16, 17, 18, 0, 8, 7, 9, 6, 10, 5, 11, 4, 12, 3, 13, 2, 14, 1, 15];
const END_OF_BLOCK = 256;

/** Unpacks a zlib stream (RFC 1950, 1951) of a known size. The phone's engine has no unpacker of its own. */
export function inflate(packed: Uint8Array, size: number): Uint8Array {
  const out = new Uint8Array(size);
  let written = 0;
  // The stream's head takes two bytes.
  let position = 16;

  function bits(count: number): number {
    if (position + count > packed.length * 8) throw new Error('packed data ends early');
    let value = 0;
    for (let bit = 0; bit < count; bit++, position++)
      value |= (((packed[position >> 3] ?? 0) >> (position & 7)) & 1) << bit;
    return value;
  }

  function symbol({ counts, symbols }: ReturnType<typeof codeOf>): number {
    for (let length = 1, code = 0, skipped = 0; length < 16; length++) {
      const count = counts[length] ?? 0;
      code = code * 2 + bits(1);
      if (code < count) return symbols[skipped + code] ?? 0;
      code -= count;
      skipped += count;
    }
    throw new Error('packed data is broken');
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

  function codedBlock([literalLengths, distanceLengths]: [number[], number[]]) {
    const [literals, distances] = [codeOf(literalLengths), codeOf(distanceLengths)];
    for (let next = symbol(literals); next !== END_OF_BLOCK; next = symbol(literals)) {
      if (next < END_OF_BLOCK) {
        out[written++] = next;
        continue;
      }
      const end = written + (next === 285 ? 258 : 3 + ranged(next - 257, 4));
      const back = 1 + ranged(symbol(distances), 2);
      for (; written < end; written++) out[written] = out[written - back] ?? 0;
    }
  }

  function storedBlock() {
    position = (position + 7) & ~7;
    const length = bits(16);
    bits(16);
    for (const end = written + length; written < end; written++) out[written] = bits(8);
  }

  for (let last = 0; !last; ) {
    last = bits(1);
    const kind = bits(2);
    if (kind === 0) storedBlock();
    else if (kind === 2) codedBlock(ownLengths());
    else codedBlock([[...times(144, 8), ...times(112, 9), ...times(24, 7), ...times(8, 8)], times(30, 5)]);
  }
  return out;
}
