/*
 * Decides which editor a list may open and under which path. Each way in builds a target, stores
 * it in the list of the target's type and then navigates to the page. Rights and switched-off
 * types come from useDocAccess, while closing and saving write back to the state of the list
 * itself.
 */
import { docPaths } from '@/core/navigation/docPaths';
import type { InvoiceListRow } from '@/data/documents/invoiceList';
import { Conversion } from '@/domain/documents/conversion';
import type { DocType } from '@/domain/documents/documentTypes';
import { convertPath, returnPath } from '../convert/convertPath';
import type { ConvertSources, EditorTarget } from '../editor/editorTarget';
import { useDocAccess } from '../useDocAccess';
import { type ChangeList, listCommandsFor, type SalesListState } from './listStore';

/**
 * A copy takes precedence over a return if a target has both. Copying document a leads to the
 * create path followed by ?copy=a.
 */
function newPath({ docType, copyOf, returnOf }: EditorTarget): string {
  const { create } = docPaths(docType);
  if (copyOf) return `${create}?copy=${copyOf}`;
  return returnOf ? returnPath(docType, returnOf) : create;
}

/** Opens the editor for a new, edited, converted or returned document of the list. The editor is a page of its own. */
export function useListEditors(state: SalesListState, change: ChangeList, navigate: (path: string) => void) {
  const { docType, selectedId, editor } = state;
  const { isOff, may, targetsOf, returnOf, needsReturnGoods } = useDocAccess();
  const { view, print } = docPaths(docType);
  const canCreate = may('create', docType);
  const canAmend = may('amend', docType);
  const returnType = returnOf(docType);
  const targets = targetsOf(docType);

  // The target's type may differ from this list's: converting an estimate to a sale stores the
  // editor in the list of sales. The default path is only built if the caller passes none.
  function open(target: EditorTarget, path = newPath(target)) {
    listCommandsFor(target.docType).openEditor(target);
    navigate(path);
  }
  const openFrom = (target: DocType, from: ConvertSources) =>
    open({ id: null, docType: target, from }, convertPath(target, from));

  return {
    /** Whether the shop has switched off this type of document. */
    isOff: isOff(docType),
    canCreate,
    canAmend,
    canCancel: may('cancel', docType),

    editor,
    editorPresentation: 'page' as const,
    openNew(extra: Pick<EditorTarget, 'copyOf' | 'returnOf'> = {}) {
      if (canCreate) open({ id: null, docType, ...extra });
    },
    // Only a left-out id falls back to the selected document. An explicit null opens nothing, and
    // neither does a user without the right to amend.
    openEdit(id = selectedId) {
      if (id && canAmend) open({ id, docType, edit: true }, `${view(id)}?edit=1`);
    },
    openPrint(id = selectedId) {
      if (id) navigate(print(id));
    },
    closeEditor: () => change({ editor: null }),
    onSaved: (id: string) => change({ selectedId: id, cleared: false }),

    isSource: Conversion.isSource(docType),
    convertTargets: targets,
    bulkConvert: Conversion.bulkAllowed(docType, 'open') && targets.some((target) => target.docType === 'sale'),
    needsReturnGoods: needsReturnGoods(docType),
    convert: (sourceId: string, target: DocType, returned?: ConvertSources['returned']) =>
      openFrom(target, { sources: [sourceId], returned }),
    // The target is fixed to a sale and nothing is checked here, so callers have to look at
    // bulkConvert first.
    convertMany: (sources: readonly string[]) => openFrom('sale', { sources, bulk: true }),

    canReturn: (row: InvoiceListRow) => returnType !== null && row.status !== 'cancelled',
    // Depends on the type of the return and not on canCreate, which is about the list's own type.
    convertToReturn(billId: string) {
      if (returnType) open({ id: null, docType: returnType, returnOf: billId });
    },
  };
}
