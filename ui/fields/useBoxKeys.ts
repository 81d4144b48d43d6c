import { useContext, useRef } from 'react';
import { Keyboard, type TextInputProps } from 'react-native';
import { BoxKeysContext } from './BoxKeysContext';

/** What was put into a text, wherever the caret stood. */
export function insertedText(before: string, after: string): string {
  let start = 0;
  while (start < before.length && before[start] === after[start]) start += 1;
  let end = 0;
  while (end < before.length - start && before.at(-1 - end) === after.at(-1 - end)) end += 1;
  return after.slice(start, after.length - end);
}

type Heard = Pick<TextInputProps, 'onChange' | 'onSubmitEditing' | 'submitBehavior'>;

/** A phone has no keys to listen to, only boxes that change: a hand scanner is heard through them. */
export function useBoxKeys(props: TextInputProps): Heard {
  const { value = '', multiline, onChange, onChangeText, onSubmitEditing } = props;
  const keys = useContext(BoxKeysContext);
  // The next key may come before the last one is drawn.
  const held = useRef(value);
  held.current = value;
  if (!keys || multiline) return {};
  return {
    onChange(event) {
      const before = held.current;
      const { text } = event.nativeEvent;
      held.current = text;
      keys.typed(insertedText(before, text), event.timeStamp, () => onChangeText?.(before));
      onChange?.(event);
    },
    // The box keeps the keyboard for the next code.
    submitBehavior: 'submit',
    onSubmitEditing(event) {
      if (keys.entered(event.timeStamp)) return;
      Keyboard.dismiss();
      onSubmitEditing?.(event);
    },
  };
}
