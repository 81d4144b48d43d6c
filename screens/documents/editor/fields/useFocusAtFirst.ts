import { useEffect, useRef, useState } from 'react';
import type { PressableInstance } from 'react-native';

/**
 * Focuses a button-like field once it is mounted, so that a keyboard user does not start at the top of the page. Attach
 * the result as the field's `ref`. Pass false on a phone.
 */
export function useFocusAtFirst(wanted: boolean) {
  const field = useRef<PressableInstance>(null);
  const [takesFocus] = useState(wanted);
  useEffect(() => {
    if (takesFocus) field.current?.focus();
  }, [takesFocus]);
  return field;
}
