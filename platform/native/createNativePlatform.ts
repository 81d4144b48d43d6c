/*
 * Gathers the phone's implementations of storage, display, printing, camera, sound and network
 * into the one object that the core code works with. Most members hand their calls straight on to
 * a library or a neighbouring module. The two imports without names come first because they fill
 * in missing globals as they load, before the modules below them are evaluated.
 */
import './crypto';
import './pluralRules';
import AsyncStorage from '@react-native-async-storage/async-storage';
import { getLocales } from 'expo-localization';
import * as SecureStore from 'expo-secure-store';
import { Appearance, Dimensions, Linking, Platform as System } from 'react-native';
import type { Platform } from '@/core/device/platform';
import { appVersion, configuredApiUrl, LOCAL_API_URL } from '../shared/appConfig';
import { nativeWebSocket } from '../shared/webSocket';
import { micPermission, nativeAudio, requestMic } from './audio';
import { nativeFiles } from './files';
import { restFetch } from './network';
import { openDatabase } from './openDatabase';
import { nativePhotos } from './photos';
import { nativePrint } from './print';
import { printerTransport } from './printers';
import { nativeScanner } from './scanner';
import { nativeSpeech } from './speech';

/** The platform for phones and tablets. */
export function createNativePlatform(): Platform {
  // Everything that is not iOS counts as Android, so `kind` has just these two values.
  const kind = System.OS === 'ios' ? 'ios' : 'android';
  return {
    kind,
    os: kind,
    devicePlatform: kind,
    appVersion,
    apiUrl: configuredApiUrl ?? LOCAL_API_URL,
    fetch: restFetch,
    secureStore: {
      get: (key) => SecureStore.getItemAsync(key),
      set: (key, value) => SecureStore.setItemAsync(key, value),
      remove: (key) => SecureStore.deleteItemAsync(key),
    },
    prefs: {
      get: (key) => AsyncStorage.getItem(key),
      set: (key, value) => AsyncStorage.setItem(key, value),
      remove: (key) => AsyncStorage.removeItem(key),
    },
    openDatabase,
    viewportWidth: {
      // Reads the width afresh at each call, so it is right after the phone was turned.
      get: () => Dimensions.get('window').width,
      subscribe(listener) {
        const change = Dimensions.addEventListener('change', listener);
        // The caller must run the returned function to end the subscription.
        return () => change.remove();
      },
    },
    systemColorScheme: {
      // The system may report no colour scheme at all, which counts as light.
      get: () => (Appearance.getColorScheme() === 'dark' ? 'dark' : 'light'),
      subscribe(listener) {
        const change = Appearance.addChangeListener(listener);
        return () => change.remove();
      },
    },
    // The first locale is the one the user prefers. An empty list gives `en-IN`.
    systemLocale: () => getLocales()[0]?.languageTag ?? 'en-IN',
    rewriteDevUrl: (url) => url,
    printerTransport,
    print: nativePrint,
    files: nativeFiles,
    scanner: nativeScanner,
    photos: nativePhotos,
    audio: nativeAudio(),
    micPermission,
    requestMic,
    openSettings: () => Linking.openSettings(),
    speech: nativeSpeech(),
    webSocket: nativeWebSocket,
  };
}
