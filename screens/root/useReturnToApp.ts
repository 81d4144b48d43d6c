import { focusManager } from '@tanstack/react-query';
import { useEffect } from 'react';
import { AppState, Platform } from 'react-native';

/**
 * Asks the service again for what never came or has grown old, once the user is back in the app: after turning on the
 * internet, say, and opening the link of an invitation once more. A browser tells of the return by itself.
 */
export function useReturnToApp() {
  useEffect(() => {
    if (Platform.OS === 'web') return;
    const watch = AppState.addEventListener('change', (state) => focusManager.setFocused(state === 'active'));
    return () => watch.remove();
  }, []);
}
