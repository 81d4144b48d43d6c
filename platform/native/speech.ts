import * as Speech from 'expo-speech';
import type { PlatformSpeech } from '@/core/platform';
import { createSpeech } from '../speech';

export const nativeSpeech = (): PlatformSpeech =>
  createSpeech({
    languages: async () => (await Speech.getAvailableVoicesAsync()).map((voice) => voice.language),
    speak: (text, language, ended) => Speech.speak(text, { language, onDone: ended, onStopped: ended, onError: ended }),
    stop: Speech.stop,
  });
