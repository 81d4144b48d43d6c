/*
 * Keeps the open editor tabs in a store outside React, so that code without a component can open,
 * report and close them too. The actions pass the current state to the pure functions of
 * `editorTabs` and store what these return. The hook reads the same store and adds what comes from
 * the preferences: the limit, the remembered modes and the dock width. The plain `open` action
 * does not read preferences, so its callers pass the limit and, if needed, a mode.
 */
import { createStore } from 'zustand/vanilla';
import { usePlatform, usePrefs } from '@/core/app/accessors';
import type { EditorTabMode } from '@/core/preferences/preferenceRules';
import { useLayoutClass } from '@/core/theme/accessors';
import { useCompanyState } from '../lists/useCompanyState';
import { clampEditorTabLimit, editorTabsEnabled, editorTabsShortcuts, tabModeFor } from './editorTabRules';
import {
  closeEditorTab,
  cycleEditorTab,
  type EditorTabPatch,
  type EditorTabsState,
  type EditorTabTarget,
  emptyEditorTabs,
  emptyTabs,
  type OpenResult,
  openEditorTab,
  patchEditorTab,
  retargetEditorTab,
} from './editorTabs';

/**
 * The functions of `editorTabs` copy the state that they are given, so these extra fields survive
 * each change of the tabs.
 */
interface StoreState extends EditorTabsState {
  /** Id of the company that the records in the tabs belong to. */
  readonly companyId: string | null;
  /** How often a tab could not open because of the limit. */
  readonly limitHits: number;
}

/**
 * Either one fixed kind of record or a function that finds it from the target. If the function
 * returns undefined, the tab's key is made with 'item'.
 */
type EntityRule = string | ((target: EditorTabTarget) => string | undefined);

function createStrip(rule: EntityRule) {
  const entityOf = (target: EditorTabTarget) => (typeof rule === 'function' ? rule(target) : rule);
  const fresh = (): StoreState => ({ ...emptyTabs(), companyId: null, limitHits: 0 });
  const store = createStore<StoreState>(fresh);
  const { setState, getState } = store;

  const api = {
    open(target: EditorTabTarget, limit: number, mode?: EditorTabMode): OpenResult {
      const { state, result } = openEditorTab(getState(), target, limit, entityOf(target), mode);
      // At the limit no tab is added, but a minimized strip is shown again. A counter is used
      // because a second refusal in a row must also change the state, e.g. from 1 to 2.
      setState(result === 'limit' ? { limitHits: state.limitHits + 1, minimized: false } : state);
      return result;
    },
    close: (key: string) => setState((state) => closeEditorTab(state, key)),
    activate: (key: string) =>
      setState((state) =>
        state.tabs.some((tab) => tab.key === key) ? { ...state, activeKey: key, minimized: false } : state,
      ),
    cycle: (step: number) => setState((state) => cycleEditorTab(state, step)),
    // A strip without tabs cannot be minimized or restored. Returning the same state object
    // notifies no subscribers.
    setMinimized: (minimized: boolean) =>
      setState((state) => (state.tabs.length > 0 && state.minimized !== minimized ? { ...state, minimized } : state)),
    showing: (): boolean => getState().tabs.length > 0 && !getState().minimized,
    setMode: (mode: EditorTabMode) =>
      setState((state) => (state.mode === mode ? state : { ...state, mode, minimized: false })),
    // Saving a new record changes its tab's key, e.g. from 'new:1' to 'sale:s1'. Later calls have
    // to use the new key.
    retarget: (key: string, target: EditorTabTarget) =>
      setState((state) => retargetEditorTab(state, key, target, entityOf(target))),
    report: (key: string, patch: EditorTabPatch) => setState((state) => patchEditorTab(state, key, patch)),
    reset: () => setState(fresh()),
  };

  return { store, api, entityOf };
}

/** The state and actions of the strip of editor tabs, for the component that shows the strip. */
function useStrip({ store, api, entityOf }: ReturnType<typeof createStrip>) {
  const { kind } = usePlatform();
  const layoutClass = useLayoutClass();
  const limit = clampEditorTabLimit(usePrefs((prefs) => prefs.editorTabLimit));
  const modes = usePrefs((prefs) => prefs.editorTabModes);
  const rememberMode = usePrefs((prefs) => prefs.setEditorTabMode);
  const dockWidth = usePrefs((prefs) => prefs.editorDockWidth);
  const setDockWidth = usePrefs((prefs) => prefs.setEditorDockWidth);
  const state = useCompanyState(store, emptyEditorTabs);
  const { tabs, activeKey } = state;
  const active = tabs.find(({ key }) => key === activeKey) ?? null;
  const entityNamed = (target: EditorTabTarget) => target.entity ?? entityOf(target) ?? 'item';

  function setMode(mode: EditorTabMode) {
    api.setMode(mode);
    // The mode applies to the whole strip, but is remembered only for the active tab's kind of
    // record. Without an active tab it is not remembered.
    if (active) rememberMode(entityNamed(active.target), mode);
  }

  return {
    enabled: editorTabsEnabled(kind, layoutClass),
    tabs,
    activeKey,
    active,
    minimized: state.minimized,
    mode: state.mode,
    limitHits: state.limitHits,
    limit,
    // A newly opened tab switches the whole strip to the mode of its kind of record. A tab that
    // was already open is only focused, and the mode stays.
    open: (target: EditorTabTarget) => api.open(target, limit, tabModeFor(entityNamed(target), modes)),
    close: api.close,
    activate: api.activate,
    retarget: api.retarget,
    report: api.report,
    next: () => api.cycle(1),
    prev: () => api.cycle(-1),
    minimize: () => api.setMinimized(true),
    restore: () => api.setMinimized(false),
    // Reads the store at the time of the call, not the rendered state, so two calls before the
    // next render cancel each other out.
    toggle: () => api.setMinimized(!store.getState().minimized),
    setMode,
    toggleMode: () => setMode(store.getState().mode === 'fullscreen' ? 'docked' : 'fullscreen'),
    dockWidth,
    setDockWidth,
    shortcutIds: editorTabsShortcuts,
  };
}

/** Creates a strip of tabs for open editors. Its state is only kept in memory, and for one company at a time. */
export function createEditorTabs(rule: EntityRule) {
  const strip = createStrip(rule);
  // The strip is created once, outside the hook, so all components that call this `useTabs` share
  // the same tabs.
  return { api: strip.api, useTabs: () => useStrip(strip) };
}
