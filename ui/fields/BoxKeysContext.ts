import { createContext } from 'react';

/** Hears what is typed into the boxes around which it stands. */
interface BoxKeys {
  /** The other boxes take a code as their own. */
  readonly amountsOnly: boolean;
  readonly typed: (text: string, at: number, putBack: () => void) => void;
  /** True for an Enter that is not meant for the box. */
  readonly entered: (at: number) => boolean;
}

export const BoxKeysContext = createContext<BoxKeys | null>(null);
