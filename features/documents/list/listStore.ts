import { createStore, type StoreApi } from 'zustand/vanilla';
import type { DocType } from '@/domain/documents/documentTypes';
import { type DocFamily, familyInfo } from '../../shared/documents/docFamily';
import { defaultSalesFilter, type SalesFilter } from '../../shared/documents/salesFilter';
import { useCompanyState } from '../../shared/lists/useCompanyState';
import type { RowSelection } from '../../shared/lists/useRowSelection';
import type { EditorTarget } from '../editor/editorTarget';

/** State of a list of documents, kept until the app is closed or another company is opened. */
export interface SalesListState extends RowSelection {
  readonly companyId: string | null;
  readonly docType: DocType;
  readonly filter: SalesFilter;
  /** The editor that was last opened for a document of this type. */
  readonly editor: EditorTarget | null;
  /** Id of a document to show, for which the list's period may have to change. */
  readonly reveal: string | null;
}

const fresh = { filter: defaultSalesFilter, selectedId: null, cleared: false, editor: null, reveal: null };

const stores = new Map<DocType, StoreApi<SalesListState>>();

function storeOf(docType: DocType): StoreApi<SalesListState> {
  const store = stores.get(docType) ?? createStore<SalesListState>(() => ({ companyId: null, docType, ...fresh }));
  stores.set(docType, store);
  return store;
}

export type ChangeList = StoreApi<SalesListState>['setState'];

export function useListState(docType: DocType): readonly [SalesListState, ChangeList] {
  const store = storeOf(docType);
  return [useCompanyState(store, fresh), store.setState];
}

/** Changes a list from outside its screen. A family, e.g. sales, means the list of its main type. */
export function listCommandsFor(of: DocType | DocFamily) {
  const { setState } = storeOf(familyInfo(of)?.docType ?? (of as DocType));
  return {
    select: (selectedId: string | null) => setState({ selectedId, cleared: selectedId === null }),
    openEditor: (editor: EditorTarget) => setState({ editor }),
    closeEditor: () => setState({ editor: null }),
    /** Lists all documents of today and clears every other filter. */
    showToday: (companyId: string) =>
      setState({ companyId, ...fresh, filter: { ...defaultSalesFilter, period: 'today' } }),
    setDocType: (docType: DocType) => setState({ docType, selectedId: null, cleared: false }),
  };
}

export const salesListCommands = listCommandsFor('sales');
export const purchasesListCommands = listCommandsFor('purchases');
