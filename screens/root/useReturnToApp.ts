import { focusManager } from '@tanstack/react-query';
import { useEffect } from 'react';
import { AppState, Platform } from 'react-native';

/**
 * On a phone, tells the query client when the user returns to the app, so that it repeats failed and outdated requests,
 * e.g. after the user has turned on the internet. In a browser, the query client notices this itself.
 */
export function useReturnToApp() {
  useEffect(() => {
    if (Platform.OS === 'web') return;
    const subscription = AppState.addEventListener('change', (state) => focusManager.setFocused(state === 'active'));
    return () => subscription.remove();
  }, []);
}
