import { useContext, useRef } from 'react';
import { Keyboard, type TextInputProps } from 'react-native';
import { insertedText } from '@/core/scanner/scanBurst';
import { BoxKeysContext } from './BoxKeysContext';

type Heard = Pick<TextInputProps, 'onChange' | 'onSubmitEditing' | 'submitBehavior'>;

/**
 * Reports the keys typed into a text box to the code that recognises a barcode scanner. On a phone a scanner types like
 * a keyboard, and its keys can only be seen as changes of a text box.
 */
export function useBoxKeys(props: TextInputProps, takesNoCode = props.inputMode === 'decimal'): Heard {
  const { value = '', multiline, onChange, onChangeText, onSubmitEditing, submitBehavior } = props;
  const keys = useContext(BoxKeysContext);
  // A ref, because the next key may arrive before React has rendered the previous one.
  const currentText = useRef(value);
  currentText.current = value;
  if (!keys || multiline || (keys.amountsOnly && !takesNoCode)) return {};
  return {
    onChange(event) {
      const before = currentText.current;
      const { text } = event.nativeEvent;
      currentText.current = text;
      keys.typed(insertedText(before, text), event.timeStamp, () => onChangeText?.(before));
      onChange?.(event);
    },
    // Keeps the focus in the box, for the next code.
    submitBehavior: 'submit',
    onSubmitEditing(event) {
      if (keys.entered(event.timeStamp)) return;
      if (submitBehavior !== 'submit') Keyboard.dismiss();
      onSubmitEditing?.(event);
    },
  };
}
