import { type GestureResponderEvent, Platform } from 'react-native';
import { DOUBLE_TAP_MS } from './doubleTap';

/** Whether a press in a sheet may be the second half of the double tap that opened it. */
export function isSecondTap({ nativeEvent }: GestureResponderEvent, openForMs: number): boolean {
  if (Platform.OS !== 'web') return openForMs < DOUBLE_TAP_MS;
  // Browsers count the clicks of a mouse, but not all of them the taps of a finger.
  const { detail, pointerType } = nativeEvent as unknown as PointerEvent;
  return detail > 1 || (pointerType === 'touch' && openForMs < DOUBLE_TAP_MS);
}
