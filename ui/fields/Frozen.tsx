import { createContext, type ReactNode, useContext } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

const FrozenContext = createContext(false);

export const useFrozen = (): boolean => useContext(FrozenContext);

const untouchable = { pointerEvents: 'none' } as const;

interface FrozenProps {
  readonly frozen: boolean;
  readonly style?: StyleProp<ViewStyle>;
  readonly children?: ReactNode;
}

/**
 * Blocks taps and keys in a form, e.g. while it is saved. It does not grey the form out, because a save takes only a
 * moment.
 */
export function Frozen({ frozen, style, children }: FrozenProps) {
  return (
    <View style={[style, frozen && untouchable]}>
      <FrozenContext value={frozen}>{children}</FrozenContext>
    </View>
  );
}
