import * as Speech from 'expo-speech';
import type { PlatformSpeech } from '@/core/device/platform';
import { createSpeech, primaryLanguage } from '../sound/speech';

export const nativeSpeech = (): PlatformSpeech =>
  createSpeech({
    languages: async () => (await Speech.getAvailableVoicesAsync()).map((voice) => voice.language),
    speak(text, language, ended) {
      // Android does not speak a text above this length, and never calls `ended` for it.
      const speakable = text.slice(0, Speech.maxSpeechInputLength);
      Speech.speak(speakable, {
        // Android does not recognize a language code with a region. It would use the phone's default voice, and read
        // Hindi as English.
        language: primaryLanguage(language),
        onDone: ended,
        onStopped: ended,
        onError: ended,
      });
    },
    stop: Speech.stop,
  });
