import type { ReactNode } from 'react';

/** Stands in for the device's insets: a test window has neither a notch nor a bar. */
export const useSafeAreaInsets = () => ({ top: 0, right: 0, bottom: 0, left: 0 });
export const SafeAreaProvider = ({ children }: { children: ReactNode }) => children;
