import { useState } from 'react';

/**
 * For a box whose text is worked out from what is typed into it. While it has the focus it shows the keys as they came:
 * else "5" would turn into "5.00" before the next digit.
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
