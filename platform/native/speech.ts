import * as Speech from 'expo-speech';
import type { PlatformSpeech } from '@/core/device/platform';
import { createSpeech, primaryLanguage } from '../sound/speech';

export const nativeSpeech = (): PlatformSpeech =>
  createSpeech({
    languages: async () => (await Speech.getAvailableVoicesAsync()).map((voice) => voice.language),
    speak(text, language, ended) {
      // Cuts off long texts: Android would not speak them at all, and would never call `ended`.
      const speakable = text.slice(0, Speech.maxSpeechInputLength);
      Speech.speak(speakable, {
        // Leaves out the region, e.g. "IN" in "hi-IN". Android does not recognize a language code with a region: it
        // would use the phone's default voice, and read Hindi as English.
        language: primaryLanguage(language),
        onDone: ended,
        onStopped: ended,
        onError: ended,
      });
    },
    stop: Speech.stop,
  });
