/*
 * Checks the path of microphone audio from raw bytes through resampling to chunks of 16-bit
 * samples, first each step alone and then the whole pipeline. A recurring rule is that the way the
 * audio is cut into buffers must not change the output.
 */
import { expect, test } from 'vitest';
import {
  createPcm16Pipeline,
  createPcmChunker,
  createPcmResampler,
  downsampleToPcm16,
  floatToInt16,
  int16FromBytes,
  pcm16Bytes,
  rms,
} from './pcm';

test('floats become samples over the whole 16-bit range', () => {
  // Values beyond full scale are clamped. -2.5 rounds up to -2, and the last case must give 0 and
  // not -0, which `toEqual` tells apart.
  const cases = [
    [-1, -32768],
    [-1.5, -32768],
    [1, 32767],
    [3, 32767],
    [0.5, 16384],
    [-2.5 / 32768, -2],
    [-0.1 / 32768, 0],
  ] as const;
  expect(cases.map(([value]) => floatToInt16(value))).toEqual(cases.map(([, sample]) => sample));
});

test('bytes are little-endian, may start anywhere in their buffer, and lose an odd last one', () => {
  const bytes = pcm16Bytes([1, -2, 258]);
  expect([...bytes]).toEqual([1, 0, 254, 255, 2, 1]);
  // The leading 9 puts the data at an odd offset, where an `Int16Array` view of the same buffer
  // would throw. The trailing 7 is half a sample and is dropped.
  expect([...int16FromBytes(Uint8Array.of(9, ...bytes, 7).subarray(1))]).toEqual([1, -2, 258]);
});

test('loudness runs from silence to full scale', () => {
  expect([rms([]), rms([0, 0]), rms([-1, -1]), rms([0.3, -0.3])]).toEqual([0, 0, 1, expect.closeTo(0.3)]);
});

const tone = (length: number) => Float32Array.from({ length }, (_, i) => Math.sin(i / 7));

test('44.1 kHz is averaged over windows of 2 or 3 samples, however the sound was cut', () => {
  const input = tone(4410);
  // The ratio is 44100 / 16000 = 2.75625, and each window ends at a multiple of it, rounded down:
  // 2.76 gives 2, 5.51 gives 5, 8.27 gives 8.
  const starts = [0, 2, 5, 8, 11, 13, 16, 19, 22, 24];
  const means = starts.slice(1).map((to, i) => {
    const window = input.slice(starts[i], to);
    return floatToInt16(window.reduce((sum, sample) => sum + sample, 0) / window.length);
  });
  const whole = [...downsampleToPcm16(input, 44100)];
  expect(whole.slice(0, 9)).toEqual(means);

  const resampler = createPcmResampler(44100);
  const pieces: number[] = [];
  // The sizes run 1, 5, 25, 28, 43 and so on. They never reach 0, which would loop forever,
  // because 97 is prime and does not divide 5.
  for (let from = 0, size = 1; from < input.length; from += size, size = (size * 5) % 97) {
    pieces.push(...resampler.push(input.subarray(from, from + size)));
  }
  expect(pieces).toEqual(whole);
});

test('a sample rate cannot be raised', () => {
  expect(() => createPcmResampler(8000)).toThrow('resampler: 8000 → 16000 is not a downsample');
  // Every comparison with NaN is false, so the guard has to test for a valid rate and negate the
  // result.
  expect(() => createPcmResampler(Number.NaN)).toThrow('NaN → 16000');
  expect(() => createPcmResampler(8000, 0)).toThrow('8000 → 0');
});

test('chunks are full but for the last one', () => {
  const chunks: number[][] = [];
  const chunker = createPcmChunker((bytes) => chunks.push([...int16FromBytes(bytes)]), 3);
  // Flushing an empty chunker must not deliver an empty chunk. The same holds for the second flush
  // at the end.
  chunker.flush();
  chunker.push([1, 2]);
  chunker.push([3, 4, 5, 6, 7]);
  chunker.flush();
  chunker.flush();
  expect(chunks).toEqual([[1, 2, 3], [4, 5, 6], [7]]);
});

function record() {
  const chunks: Uint8Array[] = [];
  const levels: number[] = [];
  const pipeline = createPcm16Pipeline(
    (chunk) => chunks.push(chunk),
    (level) => levels.push(level),
  );
  return { pipeline, chunks, levels };
}

test('sound at the right rate passes through unchanged', () => {
  const { pipeline, chunks, levels } = record();
  // 1601 samples are one more than a chunk holds, so the first 3200 bytes leave at once and the
  // last 2 wait for the flush.
  const sound = pcm16Bytes(Array.from({ length: 1601 }, (_, i) => (i * 4097) % 32768));
  // A single byte holds no whole sample, so it yields neither a chunk nor a level.
  pipeline.push(Uint8Array.of(5), 16000);
  pipeline.push(sound, 16000);
  pipeline.flush();
  expect(chunks).toEqual([sound.slice(0, 3200), sound.slice(3200)]);
  expect(levels).toHaveLength(1);
});

test('sound at 48 kHz is reduced to a third of its samples, and a sample rate that is too low fails without losing earlier samples', () => {
  const { pipeline, chunks, levels } = record();
  // Each group of three averages (-9000 + 3000 + 3000) / 3 = -1000. The 4800 samples become 1600,
  // exactly one chunk, so no flush is needed.
  const samples = Array.from({ length: 4800 }, (_, i) => (i % 3 === 0 ? -9000 : 3000));
  expect(() => pipeline.push(pcm16Bytes([1]), 8000)).toThrow('8000');
  pipeline.push(pcm16Bytes(samples.slice(0, 1000)), 48000);
  // The first 1000 samples leave one over after 333 groups. The failed push must keep the
  // resampler that holds it, or all later groups would be shifted.
  expect(() => pipeline.push(pcm16Bytes([1]), 8000)).toThrow('8000');
  pipeline.push(pcm16Bytes(samples.slice(1000)), 48000);
  expect(chunks).toEqual([pcm16Bytes(Array(1600).fill(-1000))]);
  // The level is reported before the rate is checked, so the two failed pushes count as well.
  expect(levels).toHaveLength(4);
});
