import { useRef } from 'react';
import type { ViewInstance } from 'react-native';

export interface SaveKeys {
  readonly save: () => unknown;
  readonly saveAndNew: () => unknown;
}

/** Phones have no keyboard shortcuts. */
export const useSaveKeys = (_keys: SaveKeys) => useRef<ViewInstance>(null);
