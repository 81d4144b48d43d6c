import { useEffect, useMemo, useRef, useState } from 'react';
import type { AssistantStore } from '@/core/assistant/assistantStore';
import type { MicPermission, Platform } from '@/core/device/platform';
import type { VoiceInput } from '@/core/voice/useVoiceInput';

export interface MicPrompt {
  readonly permission: Exclude<MicPermission, 'granted'>;
  /** Id of the turn that was on the screen when the prompt opened. Null if there was none. */
  readonly overTurnId: string | null;
}

/**
 * `listen` starts the microphone if it is allowed. Otherwise it opens a prompt, which asks for the permission or says
 * that the microphone is blocked.
 */
export function useMicPrompt(platform: Platform, { supported, start }: VoiceInput, assistant: AssistantStore) {
  const [prompt, setPrompt] = useState<MicPrompt | null>(null);
  const request = useRef(0);

  const actions = useMemo(() => {
    async function handlePermission(answer: Promise<MicPermission> | undefined) {
      const ownRequest = ++request.current;
      // Without `micPermission`, the system asks the user itself when the recording starts.
      const permission = (await answer) ?? 'granted';
      // Stops if the prompt was closed meanwhile, since the microphone must not start after that.
      if (request.current !== ownRequest) return;
      setPrompt(permission === 'granted' ? null : { permission, overTurnId: assistant.getState().turn?.id ?? null });
      if (permission === 'granted') start('vad');
    }
    return {
      async listen() {
        if (supported) await handlePermission(platform.micPermission?.());
      },
      allow: () => handlePermission(platform.requestMic?.().then((granted) => (granted ? 'granted' : 'blocked'))),
      dismiss() {
        request.current += 1;
        setPrompt(null);
      },
      /** Absent if the app cannot open the system's settings, as in a browser. */
      openSettings: platform.openSettings && (() => void platform.openSettings?.()),
    };
  }, [platform, supported, start, assistant]);

  useEffect(() => actions.dismiss, [actions]);
  return { prompt, ...actions };
}
