/*
 * Turns the state of one `usePhoneAssistant` model into a sheet over the wrapped pages and a
 * launch value for the provider around them. The hook is called once, and the whole model goes
 * down to the overlay, which picks what to show: a microphone prompt, a reply, a notice, or the
 * sheet's empty text. Typed text and presses go back through callbacks of the same model, so no
 * state is kept here.
 */
import { type ReactNode, useMemo } from 'react';
import type { AssistantAnswers } from '@/core/assistant/answerProps';
import type { AssistantStatus } from '@/core/assistant/turn';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { type PhoneAssistantModel, usePhoneAssistant } from '@/features/assistant/overlay/usePhoneAssistant';
import { type AssistantMic, AssistantSheet } from '@/ui/assistant/AssistantSheet';
import { AssistantLaunchProvider } from '@/ui/controls/AssistantLaunch';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { AnswerCards } from './AnswerCards';
import { MicPromptView } from './MicPromptView';

/**
 * Partial, because a status without an entry has no state label: the lookup gives undefined and
 * the sheet gets null.
 */
const stateTexts: Partial<Record<AssistantStatus, PlainMessageId>> = {
  thinking: 'assistant_thinking',
  clarify: 'assistant_clarify',
  unavailable: 'assistant_unavailable',
  busy: 'assistant_busy',
  noCredits: 'assistant_noCredits',
  error: 'assistant_error',
};

const troubleTexts = { typedOffline: 'assistant_offline', outdated: 'assistant_outdated' } as const;

const centred = { textAlign: 'center' } as const;

/**
 * The clarifying text wins over cards. With the status `clarify` but no text, the cards are still
 * tried. Null instead of an empty list lets the overlay test the result for truth.
 */
function replyOf({ assistant, navigate }: PhoneAssistantModel, answers: AssistantAnswers) {
  const { status, clarifyText, cards } = assistant;
  if (status === 'clarify' && clarifyText) return <Text testID="assistant-clarify">{clarifyText}</Text>;
  return cards.length > 0 ? <AnswerCards answers={answers} assistant={assistant} navigate={navigate} /> : null;
}

function Overlay({ model, answers }: { readonly model: PhoneAssistantModel; readonly answers: AssistantAnswers }) {
  const t = useT();
  const { assistant, voice, mic } = model;
  const { status, trouble } = assistant;
  const isFailure = status === 'unavailable' || status === 'error';
  // The trouble counts only during a failure: `error` with `outdated` gives `assistant_outdated`,
  // but `busy` with `outdated` keeps `assistant_busy`.
  const stateText = isFailure && trouble ? troubleTexts[trouble] : stateTexts[status];
  const reply = replyOf(model, answers);
  // Shows the microphone prompt above the current reply. The next reply hides the prompt.
  const prompting = mic.prompt !== null && (!reply || mic.prompt.overTurnId === assistant.turn?.id);
  // False while the voice input is busy. Even when set, the notice shows only if there is neither
  // a prompt nor a reply.
  const notice = !voice.busy && voice.notice;

  const microphone: AssistantMic = {
    label: t('assistant_mic'),
    listening: voice.live,
    stateLabel: t(voice.phase === 'transcribing' ? 'assistant_transcribing' : 'assistant_listening'),
    level: voice.level,
    // One button starts and stops. `void` drops the result of `listen`, so nothing here waits for
    // it.
    onPress: () => (voice.busy ? voice.stop() : void mic.listen()),
    onCancel: voice.cancel,
    cancelLabel: t('cancel'),
    stopLabel: t('assistant_stop'),
  };

  return (
    <AssistantSheet
      open={model.open}
      title={t('assistant_title')}
      onClose={model.close}
      value={model.value}
      onChange={model.change}
      onSend={model.send}
      placeholder={t('assistant_placeholder')}
      sendLabel={t('assistant_send')}
      state={assistant.status === 'hidden' ? 'idle' : assistant.status}
      stateLabel={stateText ? t(stateText) : null}
      mic={voice.supported ? microphone : undefined}
      empty={
        <Text variant="muted" style={centred}>
          {t('assistant_tapMic')}
        </Text>
      }
    >
      {prompting || reply ? (
        <>
          {prompting && <MicPromptView mic={mic} />}
          {reply}
        </>
      ) : (
        notice && (
          <Note icon="info" tone="info">
            {t(notice)}
          </Note>
        )
      )}
    </AssistantSheet>
  );
}

interface PhoneAssistantProps {
  readonly answers: AssistantAnswers;
  readonly children?: ReactNode;
}

/** Wraps the pages that can open the assistant, and shows the assistant's sheet over them. */
export function PhoneAssistant({ answers, children }: PhoneAssistantProps) {
  const model = usePhoneAssistant();
  const label = useT()('assistant_open');
  const { open, launch: onPress } = model;
  // Decides whether the overlay is mounted at all, while `open` is passed on to the mounted sheet.
  const { visible } = model.assistant;
  // Keeps the same object until one of the four values changes. Otherwise the provider would get a
  // new value on each render.
  const launch = useMemo(() => ({ visible, open, label, onPress }), [visible, open, label, onPress]);
  return (
    <AssistantLaunchProvider value={launch}>
      {children}
      {visible && <Overlay model={model} answers={answers} />}
    </AssistantLaunchProvider>
  );
}
