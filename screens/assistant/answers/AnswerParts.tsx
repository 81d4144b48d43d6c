import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { AnswerAction } from '@/ui/assistant/AssistantAnswer';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

const partStyles = themed(({ colors, space }) => ({
  column: { gap: space[3] },
  notThis: { alignSelf: 'flex-start' },
  error: { color: colors.danger },
}));

interface AnswerColumnProps {
  readonly index: number;
  /** The user's question. Shown only above the first answer. */
  readonly heard: string;
  readonly testID?: string;
  readonly children?: ReactNode;
}

/** The frame of one answer, whether it shows figures, a question or an error. */
export function AnswerColumn({ index, heard, testID, children }: AnswerColumnProps) {
  const t = useT();
  return (
    <View testID={testID} style={useStyles(partStyles).column}>
      {index === 0 && heard !== '' && (
        <Text variant="muted" testID="assistant-heard">
          {t('assistant_heard', { text: heard })}
        </Text>
      )}
      {children}
    </View>
  );
}

export function AnswerError({ children }: { readonly children: string }) {
  return (
    <Text role="alert" style={useStyles(partStyles).error}>
      {children}
    </Text>
  );
}

/**
 * Dismisses an answer that shows a question or an error. Answers with figures have this button in `useAnswerActions`.
 */
export function NotThis({ onPress }: { readonly onPress: () => void }) {
  return (
    <Button
      variant="ghost"
      label={useT()('assistant_notThis')}
      style={useStyles(partStyles).notThis}
      onPress={onPress}
    />
  );
}

/** The buttons "Ask more" and "Not this" of an answer with figures. */
export function useAnswerActions(model: { askMore(): void; notThis(): void }, focusInput: () => void): AnswerAction[] {
  const t = useT();
  function askMore() {
    model.askMore();
    focusInput();
  }
  return [
    { id: 'more', label: t('assistant_askMore'), icon: 'plus', onPress: askMore },
    { id: 'not', label: t('assistant_notThis'), icon: 'x', onPress: model.notThis },
  ];
}
