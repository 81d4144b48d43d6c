import { createStore, type StoreApi } from 'zustand/vanilla';
import { type ControlChanges, noControlChanges } from '@/core/forms/controlChanges';
import type { ItemListRow } from '@/data/items/item';
import type { ItemDisplayFields } from '@/data/items/itemLookups';
import type { Party } from '@/data/parties/partyList';
import type { SettledAgain } from '@/data/rejections/settledAgain';
import type { DocType } from '@/domain/documents/documentTypes';
import type { UserMessage } from '../../../shared/editing/saveResult';
import type { EditorExit } from '../../../shared/editing/useEditorExit';
import type { TrackDialogRequest } from '../../../stock/tracking/trackDialog';
import type { BillNumbering } from '../../numbering/useBillNumbering';
import type { DocumentRules } from '../../useDocumentRules';
import type { EditorOptions } from '../editorTarget';
import type { StoredDocument } from '../loading/storedDocument';
import type { ReturnedLine } from '../returns/returnedGoods';
import type { SaveAnswers, SaveQuestion } from '../saving/editorSaveResult';
import { blankEditor, type EditorState } from '../state/editorState';
import { KeyPause } from './keyPause';
import type { PlaceMove } from './placeMove';
import { noScans, type ScanResults } from './scanResults';
import type { EditorSetup } from './useEditorSetup';
import { WorkQueue } from './workQueue';

export interface OpenedDocument {
  readonly state: EditorState;
  /** Null until the document is saved. */
  readonly stored: StoredDocument | null;
  readonly party: Party | null;
  readonly itemDisplay: Readonly<Record<string, ItemDisplayFields>>;
  /** Id of the document that this one is a copy of. Null if it is no copy, and once the copy is saved. */
  readonly copiedId: string | null;
  /**
   * Whether the editor filled in the set-offs of a return, and the user has not changed them since. They are then
   * lowered together with the return's amount.
   */
  readonly linksFollow: boolean;
  /**
   * The most that a new bill may use of the party's advance: the amount that was still unpaid after the user last
   * entered a payment. If more is unpaid when the bill is saved, the advance is not used, because the user has not
   * agreed to the higher amount. Null if the advance is not to be used, e.g. because the user entered a
   * part payment.
   */
  readonly agreedAdvance: { readonly partyId: string | null; readonly maxMinor: bigint } | null;
  /** What settles a refused document that is entered again. Null for any other document, and once it is saved. */
  readonly settledAgain: SettledAgain | null;
}

export interface EditorSession extends OpenedDocument {
  readonly load: 'loading' | 'loaded' | 'missing' | { readonly error: unknown };
  /** Counts the documents that were opened in this editor. */
  readonly revision: number;
  /** The form without the unsaved changes of the user. Null until a document is loaded. */
  readonly baseline: EditorState | null;
  /**
   * What the party, the firm, the payment term, the due date and the GST switch have changed in other fields, so that
   * those fields can be restored.
   */
  readonly controlChanges: ControlChanges<EditorState>;
  /** The last valid date of the document, kept while the user retypes the date. */
  readonly lastRealDate: string;
  /** The open batch or serial number dialog. */
  readonly track: {
    readonly kind: 'batch' | 'serial';
    readonly lineKey: string;
    readonly request: TrackDialogRequest;
    /** Whether the line was added by a scan. Cancelling the dialog then removes the line. */
    readonly scanned: boolean;
  } | null;
  readonly scans: ScanResults;
  /** A scanned code that several items have. The user is asked which one is meant. */
  readonly sameCode: {
    readonly code: string;
    readonly items: readonly ItemListRow[];
    readonly answer: (item: ItemListRow | null) => void;
  } | null;
  /** Texts of the item search and the party search. Each is null while its list is closed. */
  readonly itemSearch: string | null;
  readonly partySearch: string | null;
  /**
   * Whether the user has switched "received in full" off. Typed amounts then leave the party's advance alone, until the
   * switch is turned on again.
   */
  readonly keepsAdvance: boolean;
  /** Counts the attempts to save. Errors are shown after the first attempt. */
  readonly attempts: number;
  /** The line that could not be closed because of an invalid number. It shows its errors before any attempt to save. */
  readonly refusedLine: string | null;
  readonly saving: boolean;
  /**
   * "awaited" while "Save & new" still saves a bill. "scanned" once goods for the next bill were scanned during that
   * save. Those goods are added after the save.
   */
  readonly nextBill: 'none' | 'awaited' | 'scanned';
  readonly saveError: UserMessage | null;
  readonly question: SaveQuestion | null;
  /** Whether a save continues after the user has answered its question. */
  readonly isContinuing: boolean;
  /** Whether the document is saved and its form closes, so that no more goods can be added. */
  readonly isClosing: boolean;
  /**
   * Whether the last save was refused because the document, or another return of its bill, was changed since the form
   * was filled.
   */
  readonly overtaken: boolean;
  readonly answers: SaveAnswers;
}

export const openedAs = (state: EditorState, more: Partial<OpenedDocument> = {}): OpenedDocument => ({
  state,
  stored: null,
  party: null,
  itemDisplay: {},
  copiedId: null,
  linksFollow: false,
  agreedAdvance: null,
  settledAgain: null,
  ...more,
});

const untouched = {
  controlChanges: noControlChanges<EditorState>(),
  lastRealDate: '',
  keepsAdvance: false,
  track: null,
  scans: noScans,
  sameCode: null,
  itemSearch: null,
  partySearch: null,
  attempts: 0,
  refusedLine: null,
  saveError: null,
  question: null,
  overtaken: false,
  answers: {},
  isClosing: false,
};

/** What the editor's actions need from its last render. */
export interface EditorSurroundings {
  readonly setup: EditorSetup;
  /** The loyalty points that the party can use on the document's date, in hundredths. */
  readonly pointsBalance: bigint;
  /** The party's advance that a new bill can use. */
  readonly advanceMinor: bigint;
  /** On a return: the discount of its bill's payments that a full refund leaves out. */
  readonly discountMinor: bigint;
  /** Which changes to the stored document are still allowed. */
  readonly rules: DocumentRules;
  /** The lines of the stored document that were returned, at least in part. */
  readonly returnedGoods: readonly ReturnedLine[];
  /** Amount of the payments that are linked to the stored document. */
  readonly paymentLinkedMinor: bigint;
  /** The returns that the stored document is set off against. */
  readonly linkedReturns: ReadonlySet<string>;
  /** Whether the document and the company's setup are loaded. */
  readonly ready: boolean;
  readonly notEditable: boolean;
  /** The time of the service at the last sync. The real time cannot be earlier. */
  readonly serviceMs: number;
  readonly dismissedHints: readonly string[];
  readonly dismissHint: (hint: string) => void;
  readonly numbering: BillNumbering;
  readonly placeMove: PlaceMove | null;
  readonly exit: EditorExit;
  readonly options: EditorOptions;
  /** "page" on a phone, "tab" on larger screens. */
  readonly presentation: 'page' | 'tab';
  /** Tells the user which goods were scanned too late to be added, by their names. */
  readonly tellTooLate: (names: readonly string[]) => void;
}

/**
 * One open editor. Its actions read the session when they are called, not as it was last rendered: a scanner may send
 * the next code, or an answered question may start a save, before the next render.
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
    isContinuing: false,
  }));
  return { store, queue: new WorkQueue(), keys: new KeyPause(), around };
}

export function openDocument({ store }: OpenEditor, opened: OpenedDocument): void {
  const revision = store.getState().revision + 1;
  store.setState({ ...opened, ...untouched, load: 'loaded', baseline: opened.state, revision });
}
