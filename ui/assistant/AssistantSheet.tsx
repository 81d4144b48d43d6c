/*
 * Builds the assistant's sheet, which has two faces chosen by whether the microphone is listening.
 * Listening shows the live microphone with the words so far, above buttons to cancel or stop;
 * otherwise the sheet shows a state line, the answers or an empty view, and a row to type a
 * question. The text, the state and the microphone all belong to the caller and come in as props,
 * and each action goes back through a callback. Only the loudness takes another path, as an
 * observable read by the one component that draws it.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, useWindowDimensions, View } from 'react-native';
import { useObservable } from '@/core/app/accessors';
import type { AssistantStatus } from '@/core/assistant/turn';
import type { Observable } from '@/core/device/platform';
import { breakpoints } from '@/core/theme/tokens';
import { Button } from '../controls/Button';
import { Input } from '../fields/Input';
import { selectText } from '../fields/selectText';
import { SideBySide } from '../page/SideBySide';
import { Sheet } from '../sheets/Sheet';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { toneColors } from '../theme/tones';
import { themed, useStyles } from '../theme/useStyles';
import { BigMic } from './BigMic';

export interface AssistantMic {
  readonly label: string;
  /**
   * Switches both the body and the footer of the sheet.
   */
  readonly listening: boolean;
  readonly stateLabel: string;
  /** Loudness of the microphone. An observable, so that its many changes a second redraw only the microphone. */
  readonly level: Observable<number>;
  /** Starts listening, or stops it. */
  readonly onPress: () => void;
  readonly onCancel: () => void;
  readonly cancelLabel: string;
  readonly stopLabel: string;
}

/**
 * A hidden assistant has no state to draw here: `open` tells whether the sheet is shown.
 */
type SheetState = Exclude<AssistantStatus, 'hidden'>;

interface AssistantSheetProps {
  readonly open: boolean;
  readonly title: string;
  readonly onClose: () => void;
  /**
   * The question in the field. While the microphone listens, the same text is shown as the words
   * heard so far.
   */
  readonly value: string;
  readonly onChange: (value: string) => void;
  /** Enter calls this, too, even while the button is disabled. */
  readonly onSend: () => void;
  readonly placeholder: string;
  readonly sendLabel: string;
  readonly state: SheetState;
  /**
   * Drawn only when it is neither null nor empty, and not in the states `idle` and `answer`.
   */
  readonly stateLabel: string | null;
  /** Absent on a device without speech input. */
  readonly mic?: AssistantMic;
  /**
   * Shown whenever there are no children, whatever the state, so it can stand below a state line
   * or the big microphone.
   */
  readonly empty: ReactNode;
  readonly children?: ReactNode;
}

/**
 * `pillText` may shrink, so a long label wraps inside the pill instead of pushing past its edge.
 */
const sheetStyles = themed(({ colors, fontSize, radius, space }) => ({
  field: { flex: 1 },
  centred: { alignItems: 'center', gap: space[2], paddingVertical: space[2] },
  live: { fontSize: fontSize.xl, textAlign: 'center' },
  silent: { color: colors.textSubtle },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    maxWidth: '100%',
    gap: space[2],
    paddingHorizontal: space[3],
    paddingVertical: space[2],
    borderRadius: radius.xl,
  },
  pillText: { flexShrink: 1 },
}));

/**
 * Thinking and clarifying use the info colours; each other state that gets here is drawn as a
 * danger. A state added to `AssistantStatus` would thus look like an error until it is named in
 * `calm`. The alert role makes a screen reader announce the line when it appears.
 */
function StateLine({ state, label }: { readonly state: SheetState; readonly label: string }) {
  const styles = useStyles(sheetStyles);
  const calm = state === 'thinking' || state === 'clarify';
  const { bg, fg } = toneColors(useTheme(), calm ? 'info' : 'danger');
  return (
    <View role="alert" testID={`assistant-state-${state}`} style={[styles.pill, { backgroundColor: bg }]}>
      {state === 'thinking' ? (
        <ActivityIndicator aria-hidden size={16} color={fg} />
      ) : (
        <Icon name={calm ? 'info' : 'alert'} size={16} color={fg} />
      )}
      <Text variant="label" style={[styles.pillText, { color: fg }]}>
        {label}
      </Text>
    </View>
  );
}

/**
 * A component of its own because a hook redraws the component that calls it. If `Listening` read
 * the level itself, the heading and the words would be drawn again with every change in loudness.
 */
function LiveMic({ mic }: { readonly mic: AssistantMic }) {
  return <BigMic on level={useObservable(mic.level)} label={mic.label} onPress={mic.onPress} />;
}

/**
 * The polite live region lets a screen reader speak new words without interrupting itself. Until
 * the first words arrive, a blank keeps a line of text in place.
 */
function Listening({ mic, words }: { readonly mic: AssistantMic; readonly words: string }) {
  const styles = useStyles(sheetStyles);
  return (
    <View aria-live="polite" style={styles.centred}>
      <LiveMic mic={mic} />
      <Text variant="heading">{mic.stateLabel}</Text>
      <Text testID="assistant-live" style={[styles.live, !words && styles.silent]}>
        {words || ' '}
      </Text>
    </View>
  );
}

/**
 * The big microphone is an invitation to begin: it needs an idle state, no children yet and a
 * device with speech input. Once there are answers, the small microphone in `QuestionRow` is the
 * one left to start with.
 */
function Body({ state, stateLabel, mic, empty, children }: AssistantSheetProps) {
  const styles = useStyles(sheetStyles);
  return (
    <>
      {stateLabel && state !== 'idle' && state !== 'answer' ? <StateLine state={state} label={stateLabel} /> : null}
      {!children && state === 'idle' && mic && (
        <View style={styles.centred}>
          <BigMic on={false} level={0} label={mic.label} onPress={mic.onPress} />
          <Text variant="label">{mic.label}</Text>
        </View>
      )}
      {children || empty}
    </>
  );
}

/**
 * The send button is off for a question of nothing but spaces and while an answer is being worked
 * out. That guard covers only the button, so `onSend` has to cope with both cases when Enter is
 * pressed.
 */
function QuestionRow({ value, onChange, onSend, placeholder, sendLabel, state, mic }: AssistantSheetProps) {
  const styles = useStyles(sheetStyles);
  // On a phone the field loses the focus after a question, because the keyboard would cover the answer. On a laptop it
  // keeps the focus for the next question.
  const onPhone = useWindowDimensions().width < breakpoints.medium;
  return (
    <>
      <View style={styles.field}>
        <Input
          value={value}
          placeholder={placeholder}
          accessibilityLabel={placeholder}
          enterKeyHint="send"
          blurOnSubmit={onPhone}
          // The last question stays in the field, and is selected, so that typing replaces it.
          selectTextOnFocus
          testID="assistant-input"
          onChangeText={onChange}
          onSubmitEditing={(event) => {
            // The field keeps its focus here, so `selectTextOnFocus` does not run again and the
            // text has to be selected by hand. The call is optional because `selectText` can be
            // undefined.
            if (!onPhone) selectText?.(event.target);
            onSend();
          }}
        />
      </View>
      {mic && (
        <Button variant="soft" icon="mic" accessibilityLabel={mic.label} testID="assistant-mic" onPress={mic.onPress} />
      )}
      <Button
        icon="send"
        accessibilityLabel={sendLabel}
        disabled={value.trim() === '' || state === 'thinking'}
        testID="assistant-send"
        onPress={onSend}
      />
    </>
  );
}

/**
 * Stopping uses the same `onPress` that started the microphone, so that callback has to act as a
 * switch. Cancelling has a callback of its own.
 */
function ListeningButtons({ mic }: { readonly mic: AssistantMic }) {
  return (
    <SideBySide>
      <Button variant="secondary" icon="x" label={mic.cancelLabel} testID="assistant-cancel" onPress={mic.onCancel} />
      <Button icon="check" label={mic.stopLabel} testID="assistant-stop" onPress={mic.onPress} />
    </SideBySide>
  );
}

/** The assistant's sheet: a field and a microphone for questions, and the answers. */
export function AssistantSheet(props: AssistantSheetProps) {
  // Body and footer test the same flag, so the text field and the live microphone are never on
  // screen together. Listening unmounts the field, but the question survives because the caller
  // holds it.
  const { open, title, onClose, mic, value } = props;
  return (
    <Sheet
      open={open}
      title={title}
      onClose={onClose}
      footer={mic?.listening ? <ListeningButtons mic={mic} /> : <QuestionRow {...props} />}
    >
      {mic?.listening ? <Listening mic={mic} words={value} /> : <Body {...props} />}
    </Sheet>
  );
}
