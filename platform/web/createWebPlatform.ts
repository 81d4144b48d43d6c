import type { KeyValueStore, Platform } from '@/core/device/platform';
import { PROFILE_KEY } from '@/core/session/session';
import { configuredApiUrl, LOCAL_API_URL } from '../shared/appConfig';
import { patientFetch, quietMs, refresher, superviseSync } from '../shared/patience';
import { nativeWebSocket } from '../shared/webSocket';
import { webUpdater } from './appUpdate';
import { micPermission, requestMic, webAudio } from './audio';
import { browserOs } from './browserOs';
import { webFiles } from './files';
import { awaitMissingParts } from './missingParts';
import { openDatabase } from './openDatabase';
import { webPhotos } from './photos';
import { webPrint } from './print';
import { webScanner } from './scanner';
import { webSecureStore } from './secureStore';
import { isOpenElsewhere } from './shareSync';
import { webSpeech } from './speech';
import { stayInApp } from './stayInApp';

/**
 * The largest window width that is reported to the app. From 1024 on, the app would open forms in editor tabs, but no
 * component shows these tabs.
 */
const WIDEST = 1023;

const storeIn = (storage: Storage): KeyValueStore => ({
  get: async (key) => storage.getItem(key),
  set: async (key, value) => storage.setItem(key, value),
  remove: async (key) => storage.removeItem(key),
});

const listen = (target: EventTarget, event: string, listener: () => void) => {
  target.addEventListener(event, listener);
  return () => target.removeEventListener(event, listener);
};

/**
 * Notices when the user changes in another tab. This tab would otherwise still show the former user, but work in the
 * new user's name.
 */
function followUser(onOtherUser: () => void) {
  window.addEventListener('storage', ({ key, newValue }) => {
    if (key === PROFILE_KEY && newValue === null) onOtherUser();
  });
}

/**
 * Delay before the service worker downloads all files of the app. On a slow connection, this download would hold up the
 * files that the first page needs.
 */
const FIRST_PAGE_MS = 3000;

/** Registers the service worker, which stores the app's files so that the app also starts without a network. */
function keepOffline() {
  const register = () => void navigator.serviceWorker?.register('/offline.js').catch(console.warn);
  setTimeout(register, FIRST_PAGE_MS);
}

/** Reconnects the sync client when its connection may be dead. Returns the `fetch` for all other requests. */
function superviseConnections() {
  const plainFetch: typeof fetch = fetch.bind(window);
  // For browsers without shared workers, as on many phones: the sync client then runs in the page and uses the page's
  // `fetch`.
  superviseSync(window);
  const refresh = refresher();
  listen(window, 'online', () => refresh(0));
  listen(document, 'visibilitychange', () => document.visibilityState === 'visible' && refresh(quietMs));
  return patientFetch(plainFetch, () => refresh(0));
}

/**
 * The platform for browsers. Receipt printers are not supported, and the camera and microphone only work over a secure
 * connection.
 */
export function createWebPlatform(): Platform {
  const dark = matchMedia('(prefers-color-scheme: dark)');
  let onSessionChange = () => location.reload();
  followUser(() => onSessionChange());
  stayInApp(history);
  if (!__DEV__) keepOffline();

  return {
    kind: 'web',
    keepsData: isSecureContext,
    os: browserOs(navigator.userAgent),
    devicePlatform: 'web',
    // The build writes the version into the HTML page.
    appVersion: document.documentElement.dataset.version ?? 'dev',
    apiUrl: configuredApiUrl ?? (__DEV__ ? LOCAL_API_URL : location.origin),
    fetch: superviseConnections(),
    secureStore: webSecureStore(() => onSessionChange()),
    prefs: storeIn(localStorage),
    pagePrefs: storeIn(sessionStorage),
    openDatabase,
    viewportWidth: {
      get: () => Math.min(innerWidth, WIDEST),
      subscribe: (listener) => listen(window, 'resize', listener),
    },
    systemColorScheme: {
      get: () => (dark.matches ? 'dark' : 'light'),
      subscribe: (listener) => listen(dark, 'change', listener),
    },
    systemLocale: () => navigator.language || 'en-IN',
    print: webPrint,
    files: webFiles,
    photos: webPhotos,
    ...('mediaDevices' in navigator && { scanner: webScanner, audio: webAudio(), micPermission, requestMic }),
    ...('speechSynthesis' in window && { speech: webSpeech() }),
    webSocket: nativeWebSocket,
    missingParts: awaitMissingParts(),
    hasNetwork: () => navigator.onLine,
    isOpenElsewhere,
    onOtherSession(listener) {
      onSessionChange = listener;
    },
    reload: () => location.reload(),
    updater: webUpdater,
  };
}
