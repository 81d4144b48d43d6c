import { useEffect, useMemo, useRef, useState } from 'react';
import { v7 } from 'uuid';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { useLocale, usePlatform } from '../app/accessors';
import { useAiPreferences } from '../assistant/useAiPreferences';
import type { AssistantModel } from '../assistant/useAssistant';
import type { Observable } from '../device/platform';
import { type Endpointing, type VoiceLang, voiceLang } from './listenProtocol';
import { createVoiceStore, type VoiceState } from './voiceStore';

export interface VoiceInput extends Pick<VoiceState, 'phase' | 'transcript' | 'notice' | 'stop' | 'cancel'> {
  readonly supported: boolean;
  /** The app is still recording or recognizing speech. */
  readonly live: boolean;
  readonly busy: boolean;
  /** Loudness from 0 to 1. It changes many times a second, so only the component that shows it should subscribe. */
  readonly level: Observable<number>;
  readonly lang: VoiceLang;
  readonly start: (endpointing?: Endpointing) => void;
  readonly toggle: () => void;
  /** Does nothing if the user has turned spoken answers off, or if the device cannot speak the app's language. */
  readonly speak: (text: string) => void;
  readonly stopSpeaking: () => void;
}

const nothing = () => {};

const unsupported = createStore<VoiceState>(() => ({
  phase: 'idle',
  transcript: '',
  notice: null,
  start: async () => {},
  stop: nothing,
  cancel: nothing,
}));

const silence: Observable<number> = { get: () => 0, subscribe: () => nothing };

export function useVoiceInput({ store: assistant, setText }: Pick<AssistantModel, 'store' | 'setText'>): VoiceInput {
  const { audio, webSocket, speech } = usePlatform();
  const locale = useLocale();
  const { languages, vadSilenceMs, speakResults } = useAiPreferences().data;
  const lang = voiceLang(languages, locale);
  const latest = useRef({ lang, locale, vadSilenceMs, speakResults, setText });
  latest.current = { lang, locale, vadSilenceMs, speakResults, setText };

  const [store] = useState(() => {
    if (!audio || !webSocket) return unsupported;
    return createVoiceStore({
      assistant,
      audio,
      socket: webSocket,
      newId: () => v7(),
      lang: () => latest.current.lang,
      vadSilenceMs: () => latest.current.vadSilenceMs,
      onFinal: (words) => latest.current.setText(words),
    });
  });

  const actions = useMemo(() => {
    const voice = store.getState;
    const stopSpeaking = () => speech?.stop();
    function start(endpointing: Endpointing = 'manual') {
      // The microphone would otherwise record the answer that is being spoken.
      stopSpeaking();
      void voice().start({ endpointing });
    }
    return {
      start,
      stopSpeaking,
      stop: voice().stop,
      cancel() {
        voice().cancel();
        stopSpeaking();
      },
      toggle() {
        const { phase, stop } = voice();
        if (phase === 'idle') start('vad');
        else if (phase === 'starting' || phase === 'listening') stop();
      },
      speak(text: string) {
        // Answers are written in the app's language, whatever language the question was asked in.
        const tag = voiceLang([], latest.current.locale);
        if (text && latest.current.speakResults && speech?.canSpeak(tag)) speech.speak(text, tag).catch(nothing);
      },
    };
  }, [store, speech]);

  useEffect(() => actions.cancel, [actions]);

  const { phase, transcript, notice } = useStore(store);
  const busy = phase !== 'idle';
  return {
    supported: store !== unsupported,
    phase,
    live: busy && phase !== 'thinking',
    busy,
    transcript,
    notice,
    level: audio?.level ?? silence,
    lang,
    ...actions,
  };
}
