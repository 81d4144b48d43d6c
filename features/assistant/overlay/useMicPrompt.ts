import { useEffect, useMemo, useRef, useState } from 'react';
import type { AssistantStore } from '@/core/assistant/assistantStore';
import type { MicPermission, Platform } from '@/core/device/platform';
import type { VoiceInput } from '@/core/voice/useVoiceInput';

export interface MicPrompt {
  readonly permission: Exclude<MicPermission, 'granted'>;
  /** The turn that was on show when the microphone was asked for. */
  readonly overTurnId: string | null;
}

/** Starts listening where that is allowed, and else says why the microphone is wanted, or that it is off. */
export function useMicPrompt(platform: Platform, { supported, start }: VoiceInput, assistant: AssistantStore) {
  const [prompt, setPrompt] = useState<MicPrompt | null>(null);
  const request = useRef(0);

  const actions = useMemo(() => {
    async function follow(answer: Promise<MicPermission> | undefined) {
      const mine = ++request.current;
      // A shell that cannot tell asks its user when the recording starts.
      const permission = (await answer) ?? 'granted';
      // The user may have left while the device was asked: the microphone must not come on behind them.
      if (request.current !== mine) return;
      setPrompt(permission === 'granted' ? null : { permission, overTurnId: assistant.getState().turn?.id ?? null });
      if (permission === 'granted') start('vad');
    }
    return {
      async listen() {
        if (supported) await follow(platform.micPermission?.());
      },
      allow: () => follow(platform.requestMic?.().then((granted) => (granted ? 'granted' : 'blocked'))),
      dismiss() {
        request.current += 1;
        setPrompt(null);
      },
      /** Absent where the user alone can open them, as in a browser. */
      openSettings: platform.openSettings && (() => void platform.openSettings?.()),
    };
  }, [platform, supported, start, assistant]);

  useEffect(() => actions.dismiss, [actions]);
  return { prompt, ...actions };
}
