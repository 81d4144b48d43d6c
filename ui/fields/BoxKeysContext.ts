import { createContext } from 'react';

/** Listens to the keys typed into text boxes inside the provider, to recognise a barcode scanner. */
interface BoxKeys {
  /**
   * Whether to listen only to boxes that never contain a barcode, e.g. for amounts and dates. Other boxes accept a
   * scanned code as their own text.
   */
  readonly amountsOnly: boolean;
  readonly typed: (text: string, at: number, restoreText: () => void) => void;
  /** True if this Enter came from the scanner and must not submit the box. */
  readonly entered: (at: number) => boolean;
}

export const BoxKeysContext = createContext<BoxKeys | null>(null);
