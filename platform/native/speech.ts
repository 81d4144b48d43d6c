import * as Speech from 'expo-speech';
import type { PlatformSpeech } from '@/core/device/platform';
import { createSpeech, primaryLanguage } from '../sound/speech';

export const nativeSpeech = (): PlatformSpeech =>
  createSpeech({
    languages: async () => (await Speech.getAvailableVoicesAsync()).map((voice) => voice.language),
    speak(text, language, ended) {
      // Android refuses a longer text without telling anybody, and whoever waits for the end would wait for ever.
      const speakable = text.slice(0, Speech.maxSpeechInputLength);
      Speech.speak(speakable, {
        // With a region the tag names no language to Android, and the phone's own voice would read Hindi as English.
        language: primaryLanguage(language),
        onDone: ended,
        onStopped: ended,
        onError: ended,
      });
    },
    stop: Speech.stop,
  });
