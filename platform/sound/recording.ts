import type { Observable, PlatformAudio } from '@/core/device/platform';
import { createPcm16Pipeline, STT_RATE } from '@/core/voice/pcm';

/** Smaller changes of the level cannot be seen, so the meter is not redrawn for them. */
const LEVEL_STEP = 0.01;

export function createLevel(): Observable<number> & { set(level: number): void } {
  const listeners = new Set<() => void>();
  let current = 0;
  return {
    get: () => current,
    subscribe(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    set(level) {
      if (level !== 0 && Math.abs(level - current) < LEVEL_STEP) return;
      current = level;
      for (const listener of listeners) listener();
    },
  };
}

export interface Microphone {
  /** Asks the user for permission if necessary. */
  allow(): Promise<boolean>;
  /**
   * Resolves once the microphone records. `onSound` gets the audio as 16-bit mono samples, and `stop` releases the
   * microphone.
   */
  open(onSound: (bytes: Uint8Array, rate?: number) => void): Promise<{ stop(): void }>;
}

/** Makes recordings, and splits each into the chunks that speech recognition needs. */
export function createAudio(microphone: Microphone): PlatformAudio {
  const level = createLevel();

  return {
    level,
    async stream({ maxMs, onChunk }) {
      if (!(await microphone.allow())) throw new Error('microphone permission denied');
      const pipeline = createPcm16Pipeline(onChunk, level.set);
      let device: { stop(): void } | undefined;
      let running = true;

      function cancel() {
        if (!running) return;
        running = false;
        clearTimeout(limit);
        level.set(0);
        device?.stop();
      }
      function stop() {
        try {
          if (running) pipeline.flush();
        } finally {
          cancel();
        }
      }
      const limit = setTimeout(stop, maxMs);

      try {
        device = await microphone.open((bytes, rate = STT_RATE) => {
          // Skips audio with a sample rate below `STT_RATE`, which the pipeline cannot convert. An error thrown in this
          // callback would only reach the crash handler.
          if (running && rate >= STT_RATE) pipeline.push(bytes, rate);
        });
      } catch (error) {
        cancel();
        throw error;
      }
      // The time limit may have ended the recording while the device was starting.
      if (!running) device.stop();
      return { stop, cancel };
    },
  };
}
