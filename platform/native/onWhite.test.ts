/*
 * Checks `inflate` against Node's own zlib, and `onWhite` against a tiny PNG built by hand whose
 * correct pixels are known.
 */
import { constants, deflateSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { inflate } from './inflate';
import { onWhite } from './onWhite';

test.each([
  ['stored', { level: 0 }],
  ['with the fixed code', { strategy: constants.Z_FIXED }],
  ['with a code of its own', { level: 9 }],
])('data that was compressed %s is unpacked', (_, options) => {
  // Runs of 900 equal bytes give long matches, and the rest is varied. The length exceeds the
  // 65,535 bytes that one stored block can hold, so level 0 needs several blocks.
  const bytes = Uint8Array.from({ length: 150_000 }, (_, at) =>
    at % 30_000 < 900 ? 7 : (((at % 20_011) ** 2) >> (at % 7)) % 251,
  );
  const unpacking = inflate(deflateSync(bytes, options), bytes.length);
  let step = unpacking.next();
  while (!step.done) step = unpacking.next();
  expect(Buffer.from(step.value).equals(bytes)).toBe(true);
});

function png(colours: number, lines: readonly (readonly number[])[]) {
  // The length fits in one byte only for chunks under 256 bytes. The checksum stays zero, as
  // `onWhite` does not read it.
  const chunk = (name: string, data: Uint8Array) => [0, 0, 0, data.length, ...Buffer.from(name), ...data, 0, 0, 0, 0];
  const packed = deflateSync(Uint8Array.from(lines.flat()));
  return Buffer.from([
    ...Buffer.from('89504e470d0a1a0a', 'hex'),
    ...chunk('IHDR', Uint8Array.of(0, 0, 0, 2, 0, 0, 0, lines.length, 8, colours, 0, 0, 0)),
    ...chunk('IDAT', packed.subarray(0, 9)),
    ...chunk('IDAT', packed.subarray(9)),
  ]).toString('base64');
}

// Filtered bytes add up modulo 256: in the second line, red is 200 + 56 = 256, so 0, and opacity
// is 255 + 52 = 307, so 51.
test('transparent pixels are drawn on white, whichever filter the lines of the PNG use', async () => {
  // Each line has a red pixel, and a black one that is 80% transparent.
  const lines = [
    [0, 200, 0, 0, 255, 0, 0, 0, 51],
    [1, 200, 0, 0, 255, 56, 0, 0, 52],
    [2, 0, 0, 0, 0, 0, 0, 0, 0],
    [3, 100, 0, 0, 128, 156, 0, 0, 154],
    [4, 0, 0, 0, 0, 0, 0, 0, 0],
  ];
  const bmp = Buffer.from((await onWhite(png(6, lines))) ?? '', 'base64');
  expect([bmp.toString('latin1', 0, 2), bmp.readUInt32LE(18), bmp.readUInt32LE(22), bmp.readUInt16LE(28)]).toEqual([
    'BM',
    2,
    5,
    24,
  ]);
  // Black at opacity 51 / 255 = 0.2 gives 255 × 0.8 = 204. Two pixels take 6 bytes, so two zeros
  // fill the line up to 8.
  expect([...bmp.subarray(54)]).toEqual(lines.flatMap(() => [0, 0, 200, 204, 204, 204, 0, 0]));
  expect(await onWhite(png(2, [[0, 1, 2, 3, 4, 5, 6]]))).toBeNull();
});
