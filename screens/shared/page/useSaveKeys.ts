import { useRef } from 'react';
import type { ViewInstance } from 'react-native';

export interface SaveKeys {
  readonly save: () => unknown;
  readonly saveAndNew: () => unknown;
}

/** Does nothing on a phone, where the app has no keyboard shortcuts. */
export const useSaveKeys = (_keys: SaveKeys) => useRef<ViewInstance>(null);
