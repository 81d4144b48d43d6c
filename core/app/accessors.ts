import { type EffectCallback, useEffect, useMemo, useSyncExternalStore } from 'react';
import { useStore } from 'zustand';
import type { GarvelApi } from '../api/garvelApi';
import type { Membership } from '../api/records';
import type { Observable, Platform } from '../device/platform';
import { chooseLocale } from '../messages/locale';
import type { Locale } from '../messages/locales';
import type { PrefsState } from '../preferences/preferences';
import { currentMembership, type SessionState } from '../session/session';
import type { AppUpdateState } from './appUpdate';
import { useCoreInternal } from './coreContext';
import type { ErrorReporter } from './errorReporter';
import type { CoreServices } from './services';

const UPDATE_CHECK_MS = 4 * 60 * 60 * 1000;

export const usePlatform = (): Platform => useCoreInternal().platform;
export const useApi = (): GarvelApi => useCoreInternal().api;
export const useErrorReporter = (): ErrorReporter => useCoreInternal().errors;

export function usePrefs<Selected>(selector: (state: PrefsState) => Selected): Selected {
  return useStore(useCoreInternal().prefs, selector);
}

export function useSession<Selected>(selector: (state: SessionState) => Selected): Selected {
  return useStore(useCoreInternal().session, selector);
}

export function useAppUpdate<Selected>(selector: (state: AppUpdateState) => Selected): Selected {
  return useStore(useCoreInternal().updates, selector);
}

export function useObservable<Value>(observable: Observable<Value>): Value {
  return useSyncExternalStore(observable.subscribe, observable.get, observable.get);
}

/** Runs `effect` once after the first render. The function that `effect` returns cleans up. */
export function useCoreEffect(effect: (core: CoreServices) => ReturnType<EffectCallback>) {
  const core = useCoreInternal();
  // biome-ignore lint/correctness/useExhaustiveDependencies: callers pass a new function in each render, which must not run again
  useEffect(() => effect(core), [core]);
}

export function useLocale(): Locale {
  const preferred = usePrefs((prefs) => prefs.locale);
  return chooseLocale(preferred, usePlatform());
}

/** Checks for a new version of the app after sign-in and every few hours, and when the browser has found one. */
export function useUpdateWatcher() {
  const signedIn = useSession((session) => session.status === 'signedIn');
  const check = useAppUpdate((update) => update.check);
  const { updater } = usePlatform();
  useEffect(() => {
    if (!signedIn) return;
    void check();
    const timer = setInterval(check, UPDATE_CHECK_MS);
    const stopListening = updater?.subscribe(() => void check());
    return () => {
      clearInterval(timer);
      stopListening?.();
    };
  }, [signedIn, check, updater]);
}

/**
 * True if the user was removed from the company while something was unsaved. The company's screens stay open for
 * reading, but nothing can be saved.
 */
export const useOnlyReads = (): boolean => useSession((session) => session.reading);

/** The company that the user works in, with their role in it. */
export function useCurrentMembership(): Membership | null {
  const me = useSession((session) => session.me);
  const removedFrom = useSession((session) => session.removedFrom);
  const reading = useSession((session) => session.reading);
  const companyId = usePrefs((prefs) => prefs.currentCompanyId);
  return useMemo(
    () => (reading ? removedFrom : currentMembership(me, companyId, removedFrom)),
    [reading, removedFrom, me, companyId],
  );
}
