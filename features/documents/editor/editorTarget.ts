import type { DocType } from '@/domain/documents/documentTypes';

/** The stored documents that a new document is made from, e.g. the challans that a bill combines. */
export interface ConvertSources {
  readonly sources: readonly string[];
  readonly bulk?: boolean;
  /** The returned quantities of a challan, by line id. They are not billed. */
  readonly returned?: Readonly<Record<string, string>>;
}

/** Values that another part of the app fills into a new document. */
export interface EditorPrefill {
  readonly partyId?: string | null;
  readonly lines?: readonly { readonly itemId: string; readonly qty: string; readonly rate?: string | null }[];
  readonly source?: { readonly type: string; readonly id: string } | null;
}

/**
 * What the editor opens. If several of `id`, `from`, `returnOf`, `copyOf`, `prefill` and `draft` are given, the first
 * of them in this order counts.
 */
export interface EditorTarget {
  /** Id of the stored document to edit. Null for a new document. */
  readonly id: string | null;
  /** The type of a new document. A stored document, its copy and a draft keep the type that they have. */
  readonly docType: DocType;
  readonly edit?: boolean;
  readonly from?: ConvertSources | null;
  readonly returnOf?: string | null;
  readonly copyOf?: string | null;
  readonly prefill?: EditorPrefill | null;
  /** An unsaved form as text, written by `snapshotEditor`. */
  readonly draft?: string | null;
}

export interface EditorOptions {
  readonly onClose: () => void;
  /**
   * Called after a save, e.g. to leave the page that holds the editor. "Save & new" stays in the editor, and does not
   * call it.
   */
  readonly onSaved?: (id: string, number: string) => void;
  /** Key of the tab that holds the editor. Absent if the editor is a page. */
  readonly tabKey?: string;
}
