import type { PlatformSpeech } from '@/core/device/platform';

/** A device's speech engine. */
export interface SpeechEngine {
  /** Tags of the languages that it has a voice for. Some engines have none to tell until they have woken up. */
  languages(): Promise<readonly string[]>;
  /** Calls `ended` when the speech is over, for whatever reason. */
  speak(text: string, language: string, ended: () => void): void;
  stop(): Promise<void>;
}

/** "hi" of "hi-IN", "hi_IN" and "HI". */
export const primaryLanguage = (tag: string) => tag.toLowerCase().split(/[-_]/)[0] ?? '';

export function createSpeech(engine: SpeechEngine): PlatformSpeech {
  let languages: ReadonlySet<string> = new Set();
  async function ask() {
    try {
      languages = new Set((await engine.languages()).map(primaryLanguage));
    } catch {
      // Asked again with the next question.
    }
  }
  void ask();
  const stop = () => void engine.stop().catch(() => undefined);

  return {
    canSpeak(language) {
      if (languages.size === 0) void ask();
      return languages.has(primaryLanguage(language));
    },
    async speak(text, language) {
      stop();
      try {
        await new Promise<void>((ended) => engine.speak(text, language, ended));
      } catch {
        // Whoever waits for the end of the speech only wants to go on.
      }
    },
    stop,
  };
}
