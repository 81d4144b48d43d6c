import { floatSamples, int16FromBytes, rms, STT_RATE } from '@/domain/assistant/sound';

const SPEECH_LEVEL = 0.02;
const LONGEST_MS = 30_000;
/**
 * A recording that ends at a pause also ends after this time if nobody has spoken: the button was probably pressed by
 * mistake.
 */
const FIRST_WORD_MS = 8000;
const SAMPLE_BYTES = 2;

const samplesIn = (ms: number) => (ms * STT_RATE) / 1000;

/**
 * The recording of one question. Its length is counted in samples and not by the clock, so that a slow network does not
 * cut it short.
 */
export class Recording {
  private readonly chunks: Uint8Array[] = [];
  private readonly silenceMs: number | null;
  private samples = 0;
  /** The sample at which speech was last heard. */
  private spokenUntil = 0;

  /** `silenceMs` is the length of the pause that ends the recording. Null if a pause does not end it. */
  constructor(silenceMs: number | null) {
    this.silenceMs = silenceMs;
  }

  add(bytes: Uint8Array): void {
    const samples = int16FromBytes(bytes).subarray(0, samplesIn(LONGEST_MS) - this.samples);
    if (samples.length === 0) return;
    this.chunks.push(Uint8Array.from(bytes.subarray(0, samples.length * SAMPLE_BYTES)));
    this.samples += samples.length;
    if (rms(floatSamples(samples)) >= SPEECH_LEVEL) this.spokenUntil = this.samples;
  }

  get hasSpeech(): boolean {
    return this.spokenUntil > 0;
  }

  get isOver(): boolean {
    if (this.samples >= samplesIn(LONGEST_MS)) return true;
    if (this.silenceMs === null) return false;
    return this.samples - this.spokenUntil >= samplesIn(this.hasSpeech ? this.silenceMs : FIRST_WORD_MS);
  }

  wav(): Buffer {
    const size = this.samples * SAMPLE_BYTES;
    const head = Buffer.alloc(44);
    head.write('RIFF', 0);
    head.writeUInt32LE(head.length - 8 + size, 4);
    head.write('WAVEfmt ', 8);
    // The format block has 16 bytes: PCM, one channel, samples per second, bytes per second, bytes per sample, bits per
    // sample.
    head.writeUInt32LE(16, 16);
    head.writeUInt16LE(1, 20);
    head.writeUInt16LE(1, 22);
    head.writeUInt32LE(STT_RATE, 24);
    head.writeUInt32LE(STT_RATE * SAMPLE_BYTES, 28);
    head.writeUInt16LE(SAMPLE_BYTES, 32);
    head.writeUInt16LE(SAMPLE_BYTES * 8, 34);
    head.write('data', 36);
    head.writeUInt32LE(size, 40);
    return Buffer.concat([head, ...this.chunks]);
  }
}
