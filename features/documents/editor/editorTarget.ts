import type { DocType } from '@/domain/documents/documentTypes';

/** The documents that a new one is to be made from. */
export interface ConvertSources {
  readonly sources: readonly string[];
  readonly bulk?: boolean;
  /** By the id of a challan's line, the quantity that came back and is not billed. */
  readonly returned?: Readonly<Record<string, string>>;
}

/** A document that another module has begun. */
export interface EditorPrefill {
  readonly partyId?: string | null;
  readonly lines?: readonly { readonly itemId: string; readonly qty: string; readonly rate?: string | null }[];
  readonly source?: { readonly type: string; readonly id: string } | null;
}

/** What the editor opens. Of several starts the first one here counts. */
export interface EditorTarget {
  /** The stored document that is to be changed. */
  readonly id: string | null;
  /** A stored document and its copy keep their own type, whatever stands here. */
  readonly docType: DocType;
  readonly edit?: boolean;
  readonly from?: ConvertSources | null;
  readonly returnOf?: string | null;
  readonly copyOf?: string | null;
  readonly prefill?: EditorPrefill | null;
  /** As `snapshotEditor` wrote it. */
  readonly draft?: string | null;
}

export interface EditorOptions {
  readonly onClose: () => void;
  /** The way out of an editor that is a page, after a save. "Save & new" stays, and does not call it. */
  readonly onSaved?: (id: string, number: string) => void;
  /** Of the editor tab that holds the editor. */
  readonly tabKey?: string;
}
