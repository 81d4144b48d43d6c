/*
 * Sets up `Input` as a search box whose text is held by the caller: typing and the clear button
 * both report through `onChangeText`. The caller's props are spread last, so they win over the
 * defaults here.
 */
import { useT } from '@/core/messages/useT';
import { Button } from '../controls/Button';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { Input, type InputProps } from './Input';

interface SearchFieldProps extends InputProps {
  readonly value: string;
  readonly onChangeText: (text: string) => void;
  /** Says what can be searched. Also the box's name for a screen reader. */
  readonly placeholder: string;
}

/**
 * Takes the place of `focusNext`, with which `Input` would move the focus to the next field on
 * Enter in a browser.
 */
const stay = () => {};

export function SearchField(input: SearchFieldProps) {
  const t = useT();
  const { colors } = useTheme();
  const clear = input.value !== '' && (
    <Button variant="ghost" icon="x" accessibilityLabel={t('clearSearch')} onPress={() => input.onChangeText('')} />
  );
  return (
    <Input
      accessibilityLabel={input.placeholder}
      autoCapitalize="none"
      autoComplete="off"
      autoCorrect={false}
      returnKeyType="search"
      onSubmitEditing={stay}
      left={<Icon name="search" size={20} color={colors.textSubtle} />}
      button={clear}
      {...input}
    />
  );
}
