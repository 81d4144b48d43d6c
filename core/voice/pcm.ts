import { floatSamples, int16FromBytes, rms, STT_RATE } from '@/domain/assistant/sound';

export { int16FromBytes, rms, STT_RATE };

/** 100 ms of audio: short enough to show the words while they are spoken. */
export const CHUNK_SAMPLES = 1600;

/** The 16-bit range reaches from -32768 to 32767, so negative values have another factor. Adding 0 turns -0 into 0. */
export function floatToInt16(value: number): number {
  const clamped = Math.max(-1, Math.min(1, value));
  return Math.round(clamped * (clamped < 0 ? 32768 : 32767)) + 0;
}

export function pcm16Bytes(samples: ArrayLike<number>): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(samples.length * 2);
  const view = new DataView(bytes.buffer);
  for (let i = 0; i < samples.length; i += 1) view.setInt16(i * 2, samples[i] ?? 0, true);
  return bytes;
}

interface PcmResampler {
  push(samples: ArrayLike<number>): Int16Array<ArrayBuffer>;
}

/**
 * Lowers the sample rate. Each new sample is the mean of the input samples that it replaces. The result does not depend
 * on how the audio is split into buffers.
 */
export function createPcmResampler(sourceRate: number, targetRate = STT_RATE): PcmResampler {
  if (!(sourceRate >= targetRate && targetRate > 0)) {
    throw new Error(`resampler: ${sourceRate} → ${targetRate} is not a downsample`);
  }
  const ratio = sourceRate / targetRate;
  let pending = new Float32Array(0);
  /**
   * `next` is the index of the next output sample. `base` is the index of the first pending input sample, counted from
   * the start of the recording.
   */
  let next = 0;
  let base = 0;

  return {
    push(samples) {
      const input = new Float32Array(pending.length + samples.length);
      input.set(pending);
      input.set(samples, pending.length);

      const output: number[] = [];
      let from = base;
      for (;;) {
        const to = Math.floor((next + 1) * ratio);
        if (to > base + input.length) break;
        let sum = 0;
        for (let i = from; i < to; i += 1) sum += input[i - base] ?? 0;
        output.push(floatToInt16(sum / (to - from)));
        next += 1;
        from = to;
      }
      pending = input.slice(from - base);
      base = from;
      return Int16Array.from(output);
    },
  };
}

export const downsampleToPcm16 = (samples: ArrayLike<number>, sourceRate: number, targetRate = STT_RATE) =>
  createPcmResampler(sourceRate, targetRate).push(samples);

type ChunkHandler = (bytes: Uint8Array<ArrayBuffer>) => void;

interface PcmChunker {
  push(samples: ArrayLike<number>): void;
  /** Passes on the remaining samples, although they do not fill a chunk. */
  flush(): void;
}

export function createPcmChunker(onChunk: ChunkHandler, chunkSamples = CHUNK_SAMPLES): PcmChunker {
  let pending = new Int16Array(0);
  return {
    push(samples) {
      const input = new Int16Array(pending.length + samples.length);
      input.set(pending);
      input.set(samples, pending.length);

      let from = 0;
      for (; input.length - from >= chunkSamples; from += chunkSamples) {
        onChunk(pcm16Bytes(input.subarray(from, from + chunkSamples)));
      }
      pending = input.slice(from);
    },
    flush() {
      const rest = pending;
      pending = new Int16Array(0);
      if (rest.length > 0) onChunk(pcm16Bytes(rest));
    },
  };
}

interface Pcm16Pipeline {
  push(bytes: Uint8Array, rate: number): void;
  flush(): void;
}

/**
 * Converts audio from the microphone, at a sample rate of 16 kHz or more, to the chunks that the listen socket accepts.
 */
export function createPcm16Pipeline(onChunk: ChunkHandler, onLevel?: (level: number) => void): Pcm16Pipeline {
  const chunker = createPcmChunker(onChunk);
  let resampler: (PcmResampler & { readonly rate: number }) | null = null;

  return {
    push(bytes, rate) {
      const samples = int16FromBytes(bytes);
      if (samples.length === 0) return;
      const floats = floatSamples(samples);
      onLevel?.(rms(floats));
      if (rate === STT_RATE) return chunker.push(samples);
      if (resampler?.rate !== rate) resampler = { rate, ...createPcmResampler(rate) };
      chunker.push(resampler.push(floats));
    },
    flush: chunker.flush,
  };
}
