import { useContext, useRef } from 'react';
import { Keyboard, type TextInputProps } from 'react-native';
import { insertedText } from '@/core/scanner/scanBurst';
import { BoxKeysContext } from './BoxKeysContext';

type Heard = Pick<TextInputProps, 'onChange' | 'onSubmitEditing' | 'submitBehavior'>;

/** A phone has no keys to listen to, only boxes that change: a hand scanner is heard through them. */
export function useBoxKeys(props: TextInputProps, takesNoCode = props.inputMode === 'decimal'): Heard {
  const { value = '', multiline, onChange, onChangeText, onSubmitEditing } = props;
  const keys = useContext(BoxKeysContext);
  // The next key may come before the last one is drawn.
  const held = useRef(value);
  held.current = value;
  if (!keys || multiline || (keys.amountsOnly && !takesNoCode)) return {};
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
