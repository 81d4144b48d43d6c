/** Sample rate in hertz of all audio that is sent for speech recognition. */
export const STT_RATE = 16_000;

export function int16FromBytes(bytes: Uint8Array): Int16Array<ArrayBuffer> {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  return Int16Array.from({ length: bytes.length >> 1 }, (_, i) => view.getInt16(i * 2, true));
}

/** Root mean square of the samples: their loudness from 0 to 1. */
export function rms(samples: ArrayLike<number>): number {
  if (samples.length === 0) return 0;
  let squares = 0;
  for (let i = 0; i < samples.length; i += 1) squares += (samples[i] ?? 0) ** 2;
  return Math.min(1, Math.sqrt(squares / samples.length));
}

export const floatSamples = (samples: Int16Array) => Float32Array.from(samples, (sample) => sample / 32768);
