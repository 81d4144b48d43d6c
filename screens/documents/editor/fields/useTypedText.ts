import { useState } from 'react';

/**
 * Props for a text box whose value is derived from the typed text. While the box has the focus, it shows the text as it
 * was typed: otherwise "5" would become "5.00" before the next digit.
 */
export function useTypedText(derived: string, onChange: (text: string) => void) {
  const [typed, setTyped] = useState<string | null>(null);
  return {
    value: typed ?? derived,
    onChangeText(text: string) {
      setTyped(text);
      onChange(text);
    },
    onBlur: () => setTyped(null),
  };
}
