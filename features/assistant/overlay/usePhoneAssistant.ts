import { usePathname } from 'expo-router';
import { useCallback, useEffect, useRef, useState } from 'react';
import { usePlatform } from '@/core/app/accessors';
import { speakNow, spokenSummary } from '@/core/assistant/cards';
import { type AssistantModel, useAssistant } from '@/core/assistant/useAssistant';
import { activeDestination } from '@/core/navigation/destinationRules';
import { useProduct } from '@/core/products/productProvider';
import { useVoiceInput, type VoiceInput } from '@/core/voice/useVoiceInput';
import { useNavigate } from '../../shared/editing/useRoute';
import { useMicPrompt } from './useMicPrompt';

function useSpokenAnswer({ turn, cards }: AssistantModel, { speak }: VoiceInput) {
  const spokenTurnId = useRef<string | null>(null);
  const summary = spokenSummary(cards);
  useEffect(() => {
    const text = speakNow(turn, summary, spokenTurnId.current);
    if (!turn || !text) return;
    spokenTurnId.current = turn.id;
    speak(text);
  }, [turn, summary, speak]);
}

/** The assistant on the screens of a company: its sheet, microphone and speech. */
export function usePhoneAssistant() {
  const screen = activeDestination(usePathname(), useProduct().navEntries) ?? 'home';
  const assistant = useAssistant({ screen });
  const voice = useVoiceInput(assistant);
  const mic = useMicPrompt(usePlatform(), voice, assistant.store);
  const push = useNavigate();
  const [opened, setOpened] = useState(false);
  useSpokenAnswer(assistant, voice);

  const { store, visible } = assistant;
  const { listen, dismiss } = mic;
  const { cancel } = voice;

  // Stops listening when the assistant is hidden.
  useEffect(() => (visible ? cancel : undefined), [visible, cancel]);

  // Must keep its identity: it is passed to the headers, and a new function would render them again.
  const launch = useCallback(() => {
    setOpened(true);
    const { turn, status } = store.getState();
    if (!turn && status !== 'thinking') void listen();
  }, [store, listen]);

  const navigate = useCallback(
    (path: string) => {
      dismiss();
      setOpened(false);
      push(path);
    },
    [dismiss, push],
  );

  return {
    assistant,
    voice,
    mic,
    open: opened || voice.busy,
    launch,
    /**
     * Closes the sheet and opens a page. Answer cards that are still open are shown again when the sheet is next
     * opened.
     */
    navigate,
    value: voice.live ? voice.transcript : assistant.text,
    change(text: string) {
      if (!voice.live) assistant.setText(text);
    },
    send() {
      if (voice.live || !assistant.text.trim()) return;
      // Hides the microphone prompt. Otherwise it would show again once the answer is closed.
      dismiss();
      void assistant.ask();
    },
    close() {
      voice.cancel();
      const { turn, status } = store.getState();
      if (turn) assistant.closeAnswers();
      // Also cancels a question that is still being answered. Otherwise its answer would arrive in the closed sheet.
      if (status !== 'idle' && status !== 'hidden') assistant.askMore();
      dismiss();
      setOpened(false);
    },
  };
}

export type PhoneAssistantModel = ReturnType<typeof usePhoneAssistant>;
