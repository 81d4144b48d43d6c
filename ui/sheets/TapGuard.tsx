import type { ReactNode } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { DOUBLE_TAP_MS, REACH } from './doubleTap';

const styles = StyleSheet.create({ whole: { flex: 1 } });

let last = { x: 0, y: 0 };
let guarded = { ...last, until: 0 };

/** Call it when something opens or closes under the finger: a sheet, a form or a page. */
export function guardTap(): void {
  guarded = { ...last, until: Date.now() + DOUBLE_TAP_MS };
}

function isSecondHalf({ nativeEvent: { pageX: x, pageY: y } }: GestureResponderEvent): boolean {
  last = { x, y };
  return Date.now() < guarded.until && Math.hypot(x - guarded.x, y - guarded.y) < REACH;
}

/**
 * Stands around the whole app, and keeps the second half of a double tap to itself when the first has opened or closed a
 * sheet: "Delete" in a menu would else answer the question that it opens.
 */
export function TapGuard({ children }: { readonly children: ReactNode }) {
  return (
    <View style={styles.whole} onStartShouldSetResponderCapture={isSecondHalf}>
      {children}
    </View>
  );
}
