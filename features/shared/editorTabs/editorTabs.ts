import { clampEditorTabLimit, type EditorTabMode } from '@/core/preferences/preferenceRules';
import type { DocType } from '@/domain/documents/documentTypes';

/** The record that a tab edits. An editor can add fields of its own, e.g. `toOpening` for an item. */
export interface EditorTabTarget {
  readonly entity?: string;
  /** Null until the record is saved. */
  readonly id: string | null;
  readonly docType?: DocType;
  readonly kind?: string;
  readonly [forEditor: string]: unknown;
}

export interface EditorTab {
  readonly key: string;
  readonly target: EditorTabTarget;
  /** Number of a tab with a new record, counted separately for each kind of record. 0 for a saved record. */
  readonly ordinal: number;
  /** The record's name, as its editor reports it. */
  readonly name: string;
  readonly dirty: boolean;
  readonly invalid: boolean;
}

export type EditorTabPatch = Partial<Pick<EditorTab, 'name' | 'dirty' | 'invalid'>>;

export interface EditorTabsState {
  readonly tabs: readonly EditorTab[];
  readonly activeKey: string | null;
  readonly minimized: boolean;
  readonly mode: EditorTabMode;
  /** How many tabs were opened so far. It makes the keys of tabs with new records unique. */
  readonly seq: number;
}

export type OpenResult = 'focused' | 'limit' | 'opened';

export const emptyEditorTabs: EditorTabsState = { tabs: [], activeKey: null, minimized: false, mode: 'docked', seq: 0 };

export const emptyTabs = (): EditorTabsState => ({ ...emptyEditorTabs, tabs: [] });

const keyOf = (entity: string, id: string) => `${entity}:${id}`;

const sortOf = ({ entity, docType, kind }: EditorTabTarget) => `${entity ?? ''} ${docType ?? kind ?? ''}`;

function nextOrdinal(tabs: readonly EditorTab[], target: EditorTabTarget): number {
  const alike = tabs.filter((tab) => tab.target.id === null && sortOf(tab.target) === sortOf(target));
  return 1 + Math.max(0, ...alike.map(({ ordinal }) => ordinal));
}

export function openEditorTab<State extends EditorTabsState>(
  state: State,
  target: EditorTabTarget,
  limit: number,
  entity = 'item',
  mode: EditorTabMode = state.mode,
): { readonly state: State; readonly result: OpenResult } {
  const { tabs } = state;
  const seq = state.seq + 1;
  const key = target.id === null ? `new:${seq}` : keyOf(entity, target.id);
  if (tabs.some((tab) => tab.key === key)) {
    return { state: { ...state, activeKey: key, minimized: false }, result: 'focused' };
  }
  if (tabs.length >= clampEditorTabLimit(limit)) return { state, result: 'limit' };
  const ordinal = target.id === null ? nextOrdinal(tabs, target) : 0;
  const tab: EditorTab = { key, target, ordinal, name: '', dirty: false, invalid: false };
  return { state: { ...state, tabs: [...tabs, tab], activeKey: key, minimized: false, mode, seq }, result: 'opened' };
}

// The functions below return the same state object if the tab does not exist, so that nothing is rendered again.

/** Gives a tab another record, e.g. the stored one after a new record was saved. */
export function retargetEditorTab<State extends EditorTabsState>(
  state: State,
  key: string,
  target: EditorTabTarget,
  entity = 'item',
): State {
  const { tabs, activeKey } = state;
  const newKey = target.id === null ? key : keyOf(entity, target.id);
  const isTaken = newKey !== key && tabs.some((tab) => tab.key === newKey);
  if (isTaken || !tabs.some((tab) => tab.key === key)) return state;
  const retargeted = (tab: EditorTab): EditorTab => ({
    ...tab,
    key: newKey,
    target,
    ordinal: target.id === null ? tab.ordinal : 0,
    dirty: false,
    invalid: false,
  });
  return {
    ...state,
    tabs: tabs.map((tab) => (tab.key === key ? retargeted(tab) : tab)),
    activeKey: activeKey === key ? newKey : activeKey,
  };
}

export function closeEditorTab<State extends EditorTabsState>(state: State, key: string): State {
  const index = state.tabs.findIndex((tab) => tab.key === key);
  if (index < 0) return state;
  const tabs = state.tabs.filter((tab) => tab.key !== key);
  if (tabs.length === 0) return { ...state, tabs, activeKey: null, minimized: false };
  const next = tabs[index] ?? tabs.at(-1);
  return { ...state, tabs, activeKey: state.activeKey === key ? (next?.key ?? null) : state.activeKey };
}

export function cycleEditorTab<State extends EditorTabsState>(state: State, step: number): State {
  const { tabs, activeKey } = state;
  const index = Math.max(
    0,
    tabs.findIndex(({ key }) => key === activeKey),
  );
  const next = tabs.at((index + step) % tabs.length);
  return next ? { ...state, activeKey: next.key, minimized: false } : state;
}

export function patchEditorTab<State extends EditorTabsState>(state: State, key: string, patch: EditorTabPatch): State {
  const tab = state.tabs.find((each) => each.key === key);
  const fields = Object.keys(patch) as (keyof EditorTabPatch)[];
  if (!tab || fields.every((field) => tab[field] === patch[field])) return state;
  return { ...state, tabs: state.tabs.map((each) => (each === tab ? { ...tab, ...patch } : each)) };
}
