import { useMemo } from 'react';
import { usePlatform, usePrefs } from '@/core/app/accessors';
import type { EditorTabMode } from '@/core/preferences/preferenceRules';
import { useLayoutClass } from '@/core/theme/accessors';
import type { DocType } from '@/domain/documents/documentTypes';
import { createEditorTabs } from './createEditorTabs';
import { editorTabsEnabled, tabModeFor } from './editorTabRules';
import type { EditorTabTarget } from './editorTabs';

type Modes = Readonly<Record<string, EditorTabMode>>;

const appTabs = createEditorTabs(({ entity }) => entity);

/** The tabs for open editors. There is only one strip of tabs in the app, which all kinds of records share. */
export const appEditorTabs = appTabs.api;
export const useAppEditorTabs = appTabs.useTabs;
export const useItemEditorTabs = appTabs.useTabs;
export const useSaleEditorTabs = appTabs.useTabs;

/**
 * The tab functions for one kind of record, e.g. items. Opening an editor keeps the strip's current mode (docked or
 * full screen).
 */
export const editorTabsOf = (entity: string) => ({
  ...appEditorTabs,
  open: (target: EditorTabTarget, limit: number) => appEditorTabs.open({ entity, ...target }, limit),
});

/**
 * The tab functions for documents and payments. Whether an editor opens docked or in full screen is remembered
 * separately for documents and for payments.
 */
const tabsWithMode = (entity: string) => ({
  ...appEditorTabs,
  open: (target: EditorTabTarget, limit: number, modes: Modes = {}) =>
    appEditorTabs.open({ entity, ...target }, limit, tabModeFor(entity, modes)),
});

function saved(key: string, target: EditorTabTarget, name: string) {
  appEditorTabs.report(key, { name, dirty: false, invalid: false });
  appEditorTabs.retarget(key, target);
}

export const itemEditorTabs = editorTabsOf('item');

export const saleEditorTabs = {
  ...tabsWithMode('sale'),
  /** Call it after a save, so that the tab belongs to the stored record. */
  saved: (key: string, id: string, docType: DocType, name: string) => saved(key, { entity: 'sale', id, docType }, name),
};

export const paymentEditorTabs = {
  ...tabsWithMode('payment'),
  saved: (key: string, id: string, name: string) => saved(key, { entity: 'payment', id }, name),
};

/**
 * Returns a function that opens an editor in a tab, or null where there are no tabs. `open` must be the same function
 * in every render.
 */
export function useTabOpener<Args extends unknown[]>(
  open: (limit: number, modes: Modes, ...args: Args) => unknown,
): ((...args: Args) => void) | null {
  const { kind } = usePlatform();
  const enabled = editorTabsEnabled(kind, useLayoutClass());
  const limit = usePrefs((prefs) => prefs.editorTabLimit);
  const modes = usePrefs((prefs) => prefs.editorTabModes);
  return useMemo(
    () => (enabled ? (...args: Args) => void open(limit, modes, ...args) : null),
    [enabled, open, limit, modes],
  );
}

const openNewItem = (limit: number, _: Modes, kind: 'goods' | 'service' = 'goods') =>
  itemEditorTabs.open({ id: null, kind }, limit);

const openNewSale = (limit: number, modes: Modes, docType: DocType = 'sale') =>
  saleEditorTabs.open({ id: null, docType }, limit, modes);

const openPrefilledSale = (limit: number, modes: Modes, docType: DocType, prefill: unknown) =>
  saleEditorTabs.open({ id: null, docType, prefill }, limit, modes);

const openNewPayment = (limit: number, modes: Modes, fields: Readonly<Record<string, unknown>> = {}) =>
  paymentEditorTabs.open({ ...fields, id: null }, limit, modes);

export const useOpenNewItemTab = () => useTabOpener(openNewItem);
export const useOpenNewSaleTab = () => useTabOpener(openNewSale);
export const useOpenPrefilledSaleTab = () => useTabOpener(openPrefilledSale);
export const useOpenNewPaymentTab = () => useTabOpener(openNewPayment);
