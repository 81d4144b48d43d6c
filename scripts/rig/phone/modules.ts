import config from '../../../app.config';
import type { Engine } from './engine';
import { expoClasses, NativeModule, SharedObject } from './expo';
import { networkModule } from './network';
import { sizes, WINDOW } from './views';

/** A page that the app has printed. */
export interface Printed {
  readonly html: string;
}

export interface Phone {
  /** The address of the service. */
  readonly url: string;
  readonly locale: 'en' | 'hi';
  readonly printed: Printed[];
}

const constants = (values: object) => ({ getConstants: () => values });

/** A native module that answers only the calls in `members`. All other calls do nothing. */
const silentModule = (members: object = {}) =>
  new Proxy(members as Record<string | symbol, unknown>, {
    get(known, name) {
      if (name in known || typeof name === 'symbol' || name === 'then') return known[name];
      if (name === 'getConstants') return () => ({});
      return /^[A-Z]/.test(name) ? class extends SharedObject {} : () => undefined;
    },
  });

function reactModules({ globals, later }: Engine) {
  const storage = new Map<string, string>();
  const screen = { ...WINDOW, scale: 2, fontScale: 1 };
  type Done = (error: null, values?: unknown) => void;
  return {
    PlatformConstants: constants({ reactNativeVersion: { major: 0, minor: 88, patch: 0 }, Version: 34 }),
    DeviceInfo: constants({ Dimensions: { window: screen, screen } }),
    SourceCode: constants({ scriptURL: 'assets://index.android.bundle' }),
    AccessibilityInfo: silentModule({ isReduceMotionEnabled: (answer: (on: boolean) => void) => answer(false) }),
    IntentAndroid: silentModule({ getInitialURL: async () => null }),
    NativeAnimatedModule: silentModule({
      startAnimatingNode: (
        _id: number,
        _node: number,
        { toValue }: { toValue: number },
        ended: (end: object) => void,
      ) => void later(() => ended({ finished: true, value: toValue })),
    }),
    NativeDOMCxx: silentModule({ linkRootNode: () => ({}), ...sizes }),
    NativeIdleCallbacksCxx: {
      requestIdleCallback: (task: (time: object) => void) =>
        globals.setTimeout(() => task({ didTimeout: false, timeRemaining: () => 10 })),
      cancelIdleCallback: (id: number) => globals.clearTimeout(id),
    },
    NativeMicrotasksCxx: { queueMicrotask: (task: () => void) => void globals.Promise.resolve().then(task) },
    NativePerformanceCxx: silentModule({ now: () => performance.now() }),
    NativeReactNativeFeatureFlagsCxx: silentModule(),
    OPSQLite: silentModule(),
    RNCAsyncStorage: silentModule({
      multiGet: (keys: string[], done: Done) =>
        void later(() =>
          done(
            null,
            keys.map((key) => [key, storage.get(key) ?? null]),
          ),
        ),
      multiSet: (pairs: [string, string][], done: Done) =>
        void later(() => {
          for (const [key, value] of pairs) storage.set(key, value);
          done(null);
        }),
      multiRemove: (keys: string[], done: Done) =>
        void later(() => {
          for (const key of keys) storage.delete(key);
          done(null);
        }),
    }),
  };
}

function expoModules(engine: Engine, { url, locale, printed }: Phone) {
  const { later } = engine;
  const secrets = new Map<string, string>();
  const withMembers = (members: object) => silentModule(Object.assign(new NativeModule(), members));
  return {
    ExpoCrypto: withMembers({ getRandomValues: (into: Uint8Array<ArrayBuffer>) => void crypto.getRandomValues(into) }),
    ExpoFetchModule: networkModule(engine),
    ExpoLocalization: withMembers({ getLocales: () => [{ languageTag: `${locale}-IN` }], getCalendars: () => [] }),
    ExponentConstants: withMembers({ manifest: JSON.stringify({ ...config, extra: { apiUrl: url } }) }),
    ExpoPrint: withMembers({
      Orientation: { portrait: 'portrait', landscape: 'landscape' },
      print: (job: Printed) => later(() => void printed.push(job)),
    }),
    ExpoSecureStore: withMembers({
      getValueWithKeyAsync: (key: string) => later(() => secrets.get(key) ?? null),
      setValueWithKeyAsync: (value: string, key: string) => later(() => void secrets.set(key, value)),
      deleteValueWithKeyAsync: (key: string) => later(() => void secrets.delete(key)),
    }),
  };
}

/**
 * Installs the phone's native modules. A module that the app needs to start, but that is not defined here, is replaced
 * by one that does nothing.
 */
export function installModules(engine: Engine, app: string, phone: Phone): void {
  const needed = new Set(
    [...app.matchAll(/(?:getEnforcing|requireNativeModule)\)?\('(\w+)'/g)].map(([, name]) => name),
  );
  // This module belongs to Expo's app for trying out projects. If it existed here, the phone app would expect the links
  // of Expo's app instead of its own.
  needed.delete('ExpoGo');
  const installed = (modules: Record<string, unknown>, make: () => unknown) =>
    new Proxy(modules, {
      get(known, name: string) {
        if (needed.has(name)) known[name] ??= make();
        return known[name];
      },
    });
  Object.assign(engine.globals, {
    nativeModuleProxy: installed(reactModules(engine), () => silentModule()),
    expo: {
      ...expoClasses,
      modules: installed(expoModules(engine, phone), () => silentModule(new NativeModule())),
      getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    },
  });
}
