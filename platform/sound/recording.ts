import type { Observable, PlatformAudio } from '@/core/device/platform';
import { createPcm16Pipeline, STT_RATE } from '@/core/voice/pcm';

/** A meter that moved by less would be drawn for every buffer without looking any different. */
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

/** A device's microphone. */
export interface Microphone {
  /** Asks the user where that is still needed. */
  allow(): Promise<boolean>;
  /** Resolves once sound comes in, as 16-bit mono samples. `stop` lets go of the microphone. */
  open(onSound: (bytes: Uint8Array, rate?: number) => void): Promise<{ stop(): void }>;
}

/** Records one capture after the other, each into the chunks that speech recognition takes. */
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
          // Sound of a lower rate cannot be raised, and an error here would reach nobody but the crash handler.
          if (running && rate >= STT_RATE) pipeline.push(bytes, rate);
        });
      } catch (error) {
        cancel();
        throw error;
      }
      // The time can run out while the device is still starting.
      if (!running) device.stop();
      return { stop, cancel };
    },
  };
}
