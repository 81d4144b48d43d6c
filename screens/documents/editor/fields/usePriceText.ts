import { useState } from 'react';
import { shownPrice } from '@/features/documents/editor/state/numberTexts';

/** For the box of a price. One that was worked out is shortened to what can be read, but never under the typing finger. */
export function usePriceText(price: string, onChange: (text: string) => void) {
  const [typed, setTyped] = useState<string | null>(null);
  return {
    value: price === typed ? price : shownPrice(price),
    onChangeText(text: string) {
      setTyped(text);
      onChange(text);
    },
    onBlur: () => setTyped(null),
  };
}
