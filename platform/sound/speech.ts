import type { PlatformSpeech } from '@/core/device/platform';

export interface SpeechEngine {
  /** Codes of the languages for which the engine has a voice. Some engines return none until they have started. */
  languages(): Promise<readonly string[]>;
  /** Calls `ended` when the speech is over, for whatever reason. */
  speak(text: string, language: string, ended: () => void): void;
  stop(): Promise<void>;
}

/** The language without its region: "hi" for "hi-IN", "hi_IN" and "HI". */
export const primaryLanguage = (tag: string) => tag.toLowerCase().split(/[-_]/)[0] ?? '';

export function createSpeech(engine: SpeechEngine): PlatformSpeech {
  let languages: ReadonlySet<string> = new Set();
  async function loadLanguages() {
    try {
      languages = new Set((await engine.languages()).map(primaryLanguage));
    } catch {
      // Ignored, since `canSpeak` loads the languages again.
    }
  }
  void loadLanguages();
  const stop = () => void engine.stop().catch(() => undefined);

  return {
    canSpeak(language) {
      if (languages.size === 0) void loadLanguages();
      return languages.has(primaryLanguage(language));
    },
    async speak(text, language) {
      stop();
      try {
        await new Promise<void>((ended) => engine.speak(text, language, ended));
      } catch {
        // An error also ends the speech, and the caller can go on.
      }
    },
    stop,
  };
}
