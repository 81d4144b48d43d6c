import type { ReactNode } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { DOUBLE_TAP_MS, REACH } from './doubleTap';

const styles = StyleSheet.create({ whole: { flex: 1 } });

let last = { x: 0, y: 0 };
let guarded = { ...last, until: 0 };

/** Call this when a sheet, form or page opens or closes: it blocks the second tap of a double tap. */
export function guardTap(): void {
  guarded = { ...last, until: Date.now() + DOUBLE_TAP_MS };
}

function isSecondHalf({ nativeEvent: { pageX: x, pageY: y } }: GestureResponderEvent): boolean {
  last = { x, y };
  return Date.now() < guarded.until && Math.hypot(x - guarded.x, y - guarded.y) < REACH;
}

/**
 * Wraps the whole app and blocks the second tap of a double tap if the first has opened or closed something. Otherwise
 * a double tap on "Delete" in a menu would also confirm the question that it opens.
 */
export function TapGuard({ children }: { readonly children: ReactNode }) {
  return (
    <View style={styles.whole} onStartShouldSetResponderCapture={isSecondHalf}>
      {children}
    </View>
  );
}
