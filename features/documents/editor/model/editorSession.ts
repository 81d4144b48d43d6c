import { createStore, type StoreApi } from 'zustand/vanilla';
import { type ControlChanges, noControlChanges } from '@/core/forms/controlChanges';
import type { ItemListRow } from '@/data/items/item';
import type { ItemDisplayFields } from '@/data/items/itemLookups';
import type { Party } from '@/data/parties/partyList';
import type { DocType } from '@/domain/documents/documentTypes';
import type { Told } from '../../../shared/editing/saveResult';
import type { EditorExit } from '../../../shared/editing/useEditorExit';
import type { TrackDialogRequest } from '../../../stock/tracking/trackDialog';
import type { BillNumbering } from '../../numbering/useBillNumbering';
import type { DocumentRules } from '../../useDocumentRules';
import type { EditorOptions } from '../editorTarget';
import type { StoredDocument } from '../loading/storedDocument';
import type { LineBack } from '../returns/cameBack';
import type { SaveAnswers, SaveQuestion } from '../saving/editorSaveResult';
import { blankEditor, type EditorState } from '../state/editorState';
import { KeyPause } from './keyPause';
import type { EditorSetup } from './useEditorSetup';
import { WorkQueue } from './workQueue';

/** A document as it comes into the editor. */
export interface OpenedDocument {
  readonly state: EditorState;
  /** Null until the document is in the books. */
  readonly stored: StoredDocument | null;
  readonly party: Party | null;
  readonly itemDisplay: Readonly<Record<string, ItemDisplayFields>>;
  /** The document that this one is a copy of, until it is saved. */
  readonly copiedId: string | null;
  /** The links are still those that a return was opened with, and shrink with it. */
  readonly linksFollow: boolean;
  /**
   * The most that a new bill may use of its party's advance: the rest that the form showed as covered when money was last entered.
   * A line that is added afterwards must not use more of the advance unasked.
   */
  readonly agreedAdvance: { readonly partyId: string | null; readonly maxMinor: bigint } | null;
}

/** What scans came to. Codes that gave no line are collected: one snackbar would replace another. */
export interface ScanResults {
  readonly added: number;
  readonly notFound: readonly string[];
  readonly failed: { readonly codes: readonly string[]; readonly error: unknown } | null;
}

export interface EditorSession extends OpenedDocument {
  readonly load: 'loading' | 'loaded' | 'missing' | { readonly error: unknown };
  /** Counts the documents that the editor has held. */
  readonly revision: number;
  /** The state as it was opened or saved. */
  readonly baseline: EditorState | null;
  /** What the party, the firm, the due date and the GST switch took away, to be given back. */
  readonly controlChanges: ControlChanges<EditorState>;
  /** The document's date before it was half retyped. */
  readonly lastRealDate: string;
  /** The batch or serial dialog that is open. */
  readonly track: {
    readonly kind: 'batch' | 'serial';
    readonly lineKey: string;
    readonly request: TrackDialogRequest;
    /** Cancelled, it takes the scan back. */
    readonly scanned: boolean;
  } | null;
  readonly scans: ScanResults;
  /** A scanned code that several items have. */
  readonly sameCode: {
    readonly code: string;
    readonly items: readonly ItemListRow[];
    readonly answer: (item: ItemListRow | null) => void;
  } | null;
  /** Null while the list is closed. */
  readonly itemSearch: string | null;
  readonly partySearch: string | null;
  /** Saves that were tried; errors show from the first one on. */
  readonly attempts: number;
  readonly saving: boolean;
  /** What follows the bill that "Save & new" is putting away: its goods may be scanned before that one is written. */
  readonly nextBill: 'none' | 'awaited' | 'scanned';
  readonly saveError: Told | null;
  readonly question: SaveQuestion | null;
  /** The save goes on after an answer. */
  readonly goesOn: boolean;
  /** The last save was refused because another device has changed the document meanwhile. */
  readonly overtaken: boolean;
  readonly answers: SaveAnswers;
}

export const noScans: ScanResults = { added: 0, notFound: [], failed: null };

export const openedAs = (state: EditorState, more: Partial<OpenedDocument> = {}): OpenedDocument => ({
  state,
  stored: null,
  party: null,
  itemDisplay: {},
  copiedId: null,
  linksFollow: false,
  agreedAdvance: null,
  ...more,
});

const untouched = {
  controlChanges: noControlChanges<EditorState>(),
  lastRealDate: '',
  track: null,
  scans: noScans,
  sameCode: null,
  itemSearch: null,
  partySearch: null,
  attempts: 0,
  saveError: null,
  question: null,
  overtaken: false,
  answers: {},
};

/** What the editor's actions need of its last drawing. */
export interface EditorSurroundings {
  readonly setup: EditorSetup;
  /** In hundredths, of the party on the document's date. */
  readonly pointsBalance: bigint;
  /** The party's advance that a new bill can use: unused payments and open returns. */
  readonly advanceMinor: bigint;
  /** What may still be changed on the stored document. */
  readonly rules: DocumentRules;
  /** Its lines of which something came back. */
  readonly cameBack: readonly LineBack[];
  /** Of payments that are allocated to the stored document. */
  readonly paymentLinkedMinor: bigint;
  /** The returns that the stored document is set off against. */
  readonly linkedReturns: ReadonlySet<string>;
  /** The document and the company's setup are both there. */
  readonly ready: boolean;
  readonly notEditable: boolean;
  /** The time that it is at least, by the service's clock. */
  readonly serviceMs: number;
  readonly dismissedHints: readonly string[];
  readonly dismissHint: (hint: string) => void;
  readonly numbering: BillNumbering;
  readonly exit: EditorExit;
  readonly options: EditorOptions;
}

/**
 * One open editor. Its actions read the session when they are called, never as it was drawn: a scanner sends its next
 * code, and an answered question saves, before the next drawing.
 */
export interface OpenEditor {
  readonly store: StoreApi<EditorSession>;
  readonly queue: WorkQueue;
  readonly keys: KeyPause;
  readonly around: () => EditorSurroundings;
}

export function createOpenEditor(docType: DocType, around: OpenEditor['around']): OpenEditor {
  const store = createStore<EditorSession>(() => ({
    ...openedAs(blankEditor({ docType, branchId: '', today: '', stateCode: '' })),
    ...untouched,
    load: 'loading',
    revision: 0,
    baseline: null,
    saving: false,
    nextBill: 'none',
    goesOn: false,
  }));
  return { store, queue: new WorkQueue(), keys: new KeyPause(), around };
}

export function openDocument({ store }: OpenEditor, opened: OpenedDocument): void {
  const revision = store.getState().revision + 1;
  store.setState({ ...opened, ...untouched, load: 'loaded', baseline: opened.state, revision });
}
