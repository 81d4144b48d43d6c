// @vitest-environment happy-dom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { constant } from '@/core/testing';
import { appEditorTabs, itemEditorTabs, saleEditorTabs, useAppEditorTabs, useOpenNewSaleTab } from './appEditorTabs';
import { docTabLabel } from './docTabLabel';
import { clampDockWidth } from './editorTabRules';
import {
  closeEditorTab,
  cycleEditorTab,
  type EditorTabsState,
  type EditorTabTarget,
  emptyEditorTabs,
  openEditorTab,
  patchEditorTab,
  retargetEditorTab,
} from './editorTabs';

// The strip is shared by the whole app. Resetting it also sets `seq` to 0, so the first new record
// in a test gets the key 'new:1'.
beforeEach(appEditorTabs.reset);
afterEach(cleanup);

/**
 * Opens the targets one after another, so the last one is active. A target with the id 'a' gets
 * the key 'sale:a'.
 */
const open = (state: EditorTabsState, ...targets: Partial<EditorTabTarget>[]) =>
  targets.reduce<EditorTabsState>(
    (last, target) => openEditorTab(last, { entity: 'sale', id: null, ...target }, 10, 'sale').state,
    state,
  );
const sale = { docType: 'sale' } as const;
const ordinals = ({ tabs }: EditorTabsState) => tabs.map(({ ordinal }) => ordinal);

test('tabs with new records of the same kind are numbered', () => {
  const three = open(emptyEditorTabs, sale, sale, { docType: 'purchase' });
  expect(ordinals(three)).toEqual([1, 2, 1]);
  // The next number is the highest one in use plus 1. The gap left by the closed tab 1 is not
  // filled, so no two open tabs have the same title.
  expect(ordinals(open(closeEditorTab(three, 'new:1'), sale))).toEqual([2, 1, 3]);
  // With no new sale left open, counting starts at 1 again. The other 1 is the purchase.
  expect(ordinals(open(closeEditorTab(closeEditorTab(three, 'new:1'), 'new:2'), sale))).toEqual([1, 1]);
});

test('a record that is open in a tab is shown again, even if the limit is reached', () => {
  const full = open(emptyEditorTabs, { id: 'a' }, sale);
  // Two tabs are open and the limit is 1, yet the tab is found before the limit is checked. The
  // mode 'fullscreen' is ignored, because only a newly opened tab sets the mode.
  const again = openEditorTab({ ...full, minimized: true }, { id: 'a' }, 1, 'sale', 'fullscreen');
  expect(again).toEqual({ state: { ...full, activeKey: 'sale:a', minimized: false }, result: 'focused' });
  expect(openEditorTab(full, { id: 'b' }, 2, 'sale')).toEqual({ state: full, result: 'limit' });
  // The kind of record is part of the key: 'payment:a' is not the open tab 'sale:a'.
  expect(openEditorTab(full, { id: 'a' }, 3, 'payment').result).toBe('opened');
});

test('the neighbour of a closed tab is shown', () => {
  const three = open(emptyEditorTabs, { id: 'a' }, { id: 'b' }, { id: 'c' });
  const active = (state: EditorTabsState) => state.activeKey;
  // The tab that moves into the closed one's place is shown. After the last tab there is none, so
  // the new last tab is taken.
  expect(active(closeEditorTab(three, 'sale:c'))).toBe('sale:b');
  // Closing a tab in the background leaves the active one as it is.
  expect(active(closeEditorTab(three, 'sale:a'))).toBe('sale:c');
  expect(active(closeEditorTab(cycleEditorTab(three, -1), 'sale:b'))).toBe('sale:c');
  expect(active(cycleEditorTab(three, 1))).toBe('sale:a');
  // Going back from the first tab gives index -1, which `at` reads as the last tab.
  expect(active(cycleEditorTab(cycleEditorTab(three, 1), -1))).toBe('sale:c');
  const last = { ...open(emptyEditorTabs, sale), minimized: true };
  // Closing the last tab also ends the minimized state. `seq` stays 1, so the key 'new:1' is not
  // used a second time.
  expect(closeEditorTab(last, 'new:1')).toEqual({ ...emptyEditorTabs, seq: 1 });
});

test('an action that changes nothing returns the same state', () => {
  const two = open(emptyEditorTabs, { id: 'a' }, sale);
  expect(closeEditorTab(two, 'x')).toBe(two);
  expect(patchEditorTab(two, 'new:2', { dirty: false, name: '' })).toBe(two);
  // The record 'a' already has a tab, and two tabs must not have the same key.
  expect(retargetEditorTab(two, 'new:2', { id: 'a' }, 'sale')).toBe(two);
  // Without tabs the index is NaN. `at` treats it as 0 and finds nothing, so the state is returned
  // as it was.
  expect(cycleEditorTab(emptyEditorTabs, 1)).toBe(emptyEditorTabs);
});

test('a new bill keeps its tab after it is saved', () => {
  saleEditorTabs.open({ id: null, ...sale, prefill: { partyId: 'asha' } }, 10, { sale: 'docked' });
  saleEditorTabs.report('new:1', { dirty: true });
  saleEditorTabs.saved('new:1', 's1', 'sale', 'INV-7');
  // The save changed the tab's key from 'new:1' to 'sale:s1', so opening the stored record finds
  // this tab and adds no second one.
  expect(saleEditorTabs.open({ id: 's1' }, 10)).toBe('focused');
});

const wide = { kind: 'web', viewportWidth: constant(1280) } as const;

test('tabs belong to one company, and their mode is remembered for each kind of record', async () => {
  const { core, wrapper } = await openTestScope({ platform: wide });
  // Opened before the hook has a company. The tab must be gone once the strip is shown for the
  // test's company.
  itemEditorTabs.open({ id: 'of another company' }, 10);
  const { result } = renderHook(() => ({ strip: useAppEditorTabs(), openSale: useOpenNewSaleTab() }), { wrapper });
  const strip = () => result.current.strip;
  await waitFor(() => expect([strip().enabled, strip().tabs]).toEqual([true, []]));
  const { openSale } = result.current;
  act(() => openSale?.('estimate'));
  // If this function changed, the shell would rebuild its commands.
  expect(result.current.openSale).toBe(openSale);
  expect(strip()).toMatchObject({ mode: 'fullscreen', active: { target: { entity: 'sale', docType: 'estimate' } } });
  // The active tab is a sale, so 'docked' is remembered for sales only. The payment opened next
  // still gets its default, 'fullscreen'.
  act(() => strip().toggleMode());
  act(() => void strip().open({ entity: 'payment', id: null }));
  expect(strip().mode).toBe('fullscreen');
  act(() => void strip().open({ entity: 'sale', id: 's1' }));
  expect([strip().mode, core.prefs.getState().editorTabModes]).toEqual(['docked', { sale: 'docked' }]);

  act(() => core.prefs.getState().setEditorTabLimit(3));
  act(() => strip().minimize());
  // The estimate, the payment and the sale 's1' already fill the limit of 3. The refused item
  // still brings the minimized strip back.
  act(() => void strip().open({ entity: 'item', id: 'soap' }));
  expect(strip()).toMatchObject({ limitHits: 1, minimized: false, tabs: { length: 3 } });
});

test('on a phone editors open as pages', async () => {
  const { wrapper } = await openTestScope();
  const { result } = renderHook(() => useOpenNewSaleTab(), { wrapper });
  // Null tells the caller that there are no tabs here.
  expect(result.current).toBeNull();
});

// The third case shows that the minimum wins: 400 - 32 = 368 is too narrow for a form, so the
// editor is 480 wide, more than the window.
test.each([
  [1000, 800, 768],
  [300, 1400, 480],
  [900, 400, 480],
  [700.4, 1400, 700],
])('a docked editor with the chosen width %d in a window of %d is %d wide', (width, available, shown) => {
  expect(clampDockWidth(width, available)).toBe(shown);
});

test('a tab is named after its document', () => {
  const { t } = createFormatter('en', { ...english, doc_sale: 'Sale', editorTabs_newSale: 'New sale {n}' });
  const title = (name: string, isNew: boolean) => docTabLabel('sale', name, 2, isNew, t).title;
  // A name of only spaces counts as empty. A reported number is shown even while the record is
  // new.
  expect([title(' ', true), title('', false), title('INV-7', false), title('Sale 7', true)]).toEqual([
    'New sale 2',
    'Sale',
    'Sale INV-7',
    'Sale 7',
  ]);
});
