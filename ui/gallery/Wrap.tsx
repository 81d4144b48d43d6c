// internal to this floor
import type { ReactNode } from 'react';
import { View } from 'react-native';

/** Controls side by side, for as long as they fit. */
export const Wrap = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 }}>{children}</View>
);
