/*
 * Drives `createSpeech` with the browser's own speech synthesis.
 */
import type { PlatformSpeech } from '@/core/device/platform';
import { createSpeech } from '../sound/speech';

export const webSpeech = (): PlatformSpeech =>
  createSpeech({
    languages: async () => speechSynthesis.getVoices().map(({ lang }) => lang),
    speak(text, language, ended) {
      const speech = new SpeechSynthesisUtterance(text);
      speech.lang = language;
      speech.onend = ended;
      // An utterance that fails fires no `onend`, so the error must report the end too.
      speech.onerror = ended;
      speechSynthesis.speak(speech);
    },
    stop: async () => speechSynthesis.cancel(),
  });
