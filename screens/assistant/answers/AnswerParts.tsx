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
  /** The turn's question. Only its first card repeats it. */
  readonly heard: string;
  readonly testID?: string;
  readonly children?: ReactNode;
}

/** All that one card shows, whatever its state. */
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

/** Drops a card that has no figures, and so no buttons of its own. */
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

/** The two ways to leave an answer without opening it. */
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
