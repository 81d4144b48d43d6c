import type { ReactNode } from 'react';

/** Replaces the device's safe area insets in tests: all are 0. */
export const useSafeAreaInsets = () => ({ top: 0, right: 0, bottom: 0, left: 0 });
export const SafeAreaProvider = ({ children }: { children: ReactNode }) => children;
