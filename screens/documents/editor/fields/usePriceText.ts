import { useState } from 'react';
import { shownPrice } from '@/features/documents/editor/state/numberTexts';

/**
 * Props for a price box. It shows a computed price with fewer decimals, but leaves a price as it is while the user
 * types it.
 */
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
