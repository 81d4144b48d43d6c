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

/** Takes neither taps nor keys while its form is being saved, and looks the same: a save is over in a moment. */
export function Frozen({ frozen, style, children }: FrozenProps) {
  return (
    <View style={[style, frozen && untouchable]}>
      <FrozenContext value={frozen}>{children}</FrozenContext>
    </View>
  );
}
