import { useState } from 'react';

/**
 * Props for a text box whose value is derived from the typed text. Once the user types, the box shows the text as it
 * was typed, until it loses the focus.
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
