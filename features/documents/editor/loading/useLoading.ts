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

/** Loads the document that `target` describes into the editor, once the company's setup is loaded. */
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
    let isCurrent = true;
    // `target` has no id if the document was new when the editor was opened. If the document was saved since, the form
    // knows the id.
    const { invoiceId: id } = store.getState().state;
    loadDocument(id ? { ...target, id } : target, editor.around().setup).then(
      (opened) => {
        if (!isCurrent) return;
        if (!opened) return store.setState({ load: 'missing' });
        const restored = reduceEditor(store.getState().state, { type: 'restore', state: opened.state });
        const { setup } = editor.around();
        const state = atListPrices(withDefaults(restored, setup), setup);
        openDocument(editor, { ...opened, state });
      },
      (error: unknown) => isCurrent && store.setState({ load: { error } }),
    );
    return () => {
      isCurrent = false;
    };
  }, [editor, starts]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: these are what a missing default can come from
  useEffect(() => {
    const now = store.getState();
    const canFill = now.load === 'loaded' && !now.saving;
    const filled = canFill ? atListPrices(withDefaults(now.state, setup), setup) : now.state;
    if (filled === now.state) return;
    // Defaults that the editor fills in are not a change by the user, so the `baseline` of an unchanged form gets them
    // as well.
    const isUnchanged = now.baseline && sameEditor(now.baseline, now.state);
    store.setState({ state: filled, baseline: isUnchanged ? filled : now.baseline });
  }, [store, state.receivedRows, setup.firmInEffect, setup.branches, setup.lastPayment]);

  useEffect(() => watchClock(() => followClock(editor)), [editor]);

  const loadError = read.error ?? (typeof load === 'object' ? load.error : null);
  return {
    ready: load === 'loaded' && !loadError,
    /** Why the document, or other data that the form needs, could not be read. */
    loadError,
    retry() {
      read.retry();
      if (typeof store.getState().load === 'object') store.setState({ load: 'loading' });
    },
  };
}
