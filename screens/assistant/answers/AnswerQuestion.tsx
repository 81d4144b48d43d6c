import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { AnswerPrompt } from '@/features/assistant/names/namePrompts';
import { Button } from '@/ui/controls/Button';
import { Wrap } from '@/ui/page/Wrap';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { PickSheet } from '../../reports/sheets/PickSheet';

interface AnswerQuestionProps {
  readonly prompt: AnswerPrompt;
  readonly onPick: (id: string) => void;
  /** Continues without an answer, and leaves the unclear name out. Absent if the assistant needs an answer. */
  readonly onSkip?: () => void;
  /** Shows a search instead of one button for each option. The options are the matches of the search text. */
  readonly search?: { readonly text: string; readonly onChange: (text: string) => void };
}

const questionStyles = themed(({ fontWeight, space }) => ({
  question: { gap: space[2] },
  title: { fontWeight: fontWeight.semibold },
}));

function NameSearch({ prompt, onPick, search }: Required<Omit<AnswerQuestionProps, 'onSkip'>>) {
  const t = useT();
  const [open, setOpen] = useState(false);
  return (
    <>
      <Button variant="secondary" icon="search" label={t('assistant_searchName')} onPress={() => setOpen(true)} />
      <PickSheet
        open={open}
        title={prompt.title}
        query={search.text}
        onQuery={search.onChange}
        rows={prompt.options.map(({ id, label }) => ({ id, name: label }))}
        placeholder={t('assistant_searchName')}
        empty={t('assistant_noMatches')}
        onPick={({ id }) => onPick(id)}
        onClose={() => {
          setOpen(false);
          search.onChange('');
        }}
      />
    </>
  );
}

/** A question that the assistant asks back, e.g. which party is meant. */
export function AnswerQuestion({ prompt, onPick, onSkip, search }: AnswerQuestionProps) {
  const t = useT();
  const styles = useStyles(questionStyles);
  return (
    <View style={styles.question}>
      <Text style={styles.title}>{prompt.title}</Text>
      <Wrap label={prompt.title}>
        {search ? (
          <NameSearch prompt={prompt} search={search} onPick={onPick} />
        ) : (
          prompt.options.map(({ id, label }) => (
            <Button key={id} variant="secondary" label={label} onPress={() => onPick(id)} />
          ))
        )}
        {onSkip && <Button variant="ghost" label={t('assistant_skipName')} onPress={onSkip} />}
      </Wrap>
    </View>
  );
}
