import { useEffect } from 'react';
import { watchClock } from '@/core/calendar/clock';
import type { ReadState } from '@/core/company/useRepoQuery';
import type { EditorTarget } from '../editorTarget';
import { type EditorSession, type OpenEditor, openDocument } from '../model/editorSession';
import { atListPrices } from '../model/issuingFirm';
import type { EditorSetup } from '../model/useEditorSetup';
import { reduceEditor } from '../reducer/reduceEditor';
import { sameEditor } from '../state/sameEditor';
import { followClock } from './followClock';
import { loadDocument } from './loadDocument';
import { withDefaults } from './newDocument';

/** Loads the target's document into the editor, once the company's setup is loaded. */
export function useLoading(
  editor: OpenEditor,
  target: EditorTarget,
  { load, state }: EditorSession,
  { setup, read }: { readonly setup: EditorSetup; readonly read: ReadState },
) {
  const { store } = editor;
  const starts = load === 'loading' && !read.isLoading && !read.error;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another target comes with another editor
  useEffect(() => {
    if (!starts) return;
    let wanted = true;
    // A document is loaded again if another device has changed it. If it was new when the editor was opened, only the
    // form knows its id.
    const { invoiceId: id } = store.getState().state;
    loadDocument(id ? { ...target, id } : target, editor.around().setup).then(
      (opened) => {
        if (!wanted) return;
        if (!opened) return store.setState({ load: 'missing' });
        const ordered = reduceEditor(store.getState().state, { type: 'restore', state: opened.state });
        const { setup } = editor.around();
        const state = atListPrices(withDefaults(ordered, setup), setup);
        openDocument(editor, { ...opened, state });
      },
      (error: unknown) => wanted && store.setState({ load: { error } }),
    );
    return () => {
      wanted = false;
    };
  }, [editor, starts]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: these are what a missing default can come from
  useEffect(() => {
    const now = store.getState();
    const fills = now.load === 'loaded' && !now.saving;
    const filled = fills ? atListPrices(withDefaults(now.state, setup), setup) : now.state;
    if (filled === now.state) return;
    // Defaults that the editor fills in are not a change by the user, so `baseline` gets them as well.
    const untouched = now.baseline && sameEditor(now.baseline, now.state);
    store.setState({ state: filled, baseline: untouched ? filled : now.baseline });
  }, [store, state.receivedRows, setup.firmInEffect, setup.branches, setup.lastPayment]);

  useEffect(() => watchClock(() => followClock(editor)), [editor]);

  const loadError = read.error ?? (typeof load === 'object' ? load.error : null);
  return {
    ready: load === 'loaded' && !loadError,
    /** Why the document could not be read. There is no form then, only `retry`. */
    loadError,
    retry() {
      read.retry();
      if (typeof store.getState().load === 'object') store.setState({ load: 'loading' });
    },
  };
}
