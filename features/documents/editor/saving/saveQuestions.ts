import { isoDate } from '@/core/calendar/calendar';
import type { PlainMessageId } from '@/core/messages/useT';
import { stoppableQuestions } from '@/core/preferences/stoppedQuestions';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { docRights } from '../../../shared/documents/docFamily';
import { expiredBatchLines } from '../../../stock/tracking/batchCells';
import { asksPartial } from '../loading/editorFromSources';
import type { EditorSurroundings } from '../model/editorSession';
import { type ScanResults, unbilledGoods } from '../model/scanResults';
import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { isLiveLine, lineNumbers } from '../state/lineNumbers';
import { lowStockItems } from '../totals/billedStock';
import type { DoubtfulSerial } from './doubtfulSerials';
import type { SaveAnswers, SaveQuestion } from './editorSaveResult';

export const saveQuestionTitles = {
  clock: 'sales_clockTitle',
  scans: 'sales_scansTitle',
  unpriced: 'sales_unpricedTitle',
  expired: 'bs_expiredTitle',
  serials: 'bs_serialsTitle',
  lowStock: 'stk_lowStockTitle',
  partial: 'src_partialTitle',
  gap: 'num_gapTitle',
} as const;

/**
 * Ids of the companies in which a user without the right to change settings has switched off the question about low
 * stock. Kept until the app is closed.
 */
const lowStockSilenced = new Set<string>();

export function silenceLowStock(companyId: string): void {
  lowStockSilenced.add(companyId);
}

const DAY_MS = 86_400_000;

/**
 * Asks about the date if the device's clock is more than a day behind the time of the last sync, e.g. after its battery
 * ran out.
 */
function clockQuestion({ invoiceId, docDate }: EditorState, serviceMs: number): SaveQuestion | null {
  const now = new Date();
  const today = isoDate(now);
  if (invoiceId || docDate > today || serviceMs - now.getTime() <= DAY_MS) return null;
  return { kind: 'clock', today, synced: isoDate(new Date(serviceMs)) };
}

/**
 * Asks about scanned codes that are not on the bill, because their goods would leave the shop unpaid. On a phone, the
 * codes are only listed beside the lines.
 */
function scansQuestion(
  scans: ScanResults,
  { presentation }: Pick<EditorSurroundings, 'presentation'>,
): SaveQuestion | null {
  const items = unbilledGoods(scans);
  return items.length > 0 && presentation === 'tab' ? { kind: 'scans', items } : null;
}

/**
 * The names of items that have no price by mistake, e.g. a medicine that has an MRP but no sale price. A price of 0 is
 * intended if it was typed, or if the document was already saved with it.
 */
function unpricedItems({ docType, invoiceId, lines }: EditorState): string[] {
  if (!DocTypeSets.payable.has(docType)) return [];
  const isMeant = ({ priceAuto, unitPrice }: EditorLine) =>
    priceAuto === undefined ? invoiceId !== null : !priceAuto && unitPrice.trim() !== '';
  return lines
    .filter(
      (line) => line.kind === 'item' && isLiveLine(line) && lineNumbers(line).unitPrice.isZero() && !isMeant(line),
    )
    .map(({ name }) => name);
}

/**
 * Returns the next question to ask before a document without errors is saved. The line that was being entered must
 * already be among the document's lines.
 */
export function nextSaveQuestion(
  state: EditorState,
  answers: SaveAnswers,
  around: EditorSurroundings,
  doubtful: readonly DoubtfulSerial[],
  scans: ScanResults,
): SaveQuestion | null {
  const { setup, dismissedHints, serviceMs } = around;
  const { settings, company } = setup;
  const clock = answers.clock ? null : clockQuestion(state, serviceMs);
  if (clock) return clock;
  const unbilled = scansQuestion(scans, around);
  if (unbilled) return unbilled;
  if (!answers.unpriced && !dismissedHints.includes(stoppableQuestions.unpriced)) {
    const items = unpricedItems(state);
    if (items.length > 0) return { kind: 'unpriced', items };
  }
  if (setup.tracking.fields.expiry && !answers.expired && !dismissedHints.includes(stoppableQuestions.expiredBatch)) {
    const items = expiredBatchLines(state.lines, state.docDate, setup.tracking);
    if (items.length > 0) return { kind: 'expired', items };
  }
  const serials = doubtful.filter(({ id }) => !answers.serials?.includes(id));
  if (serials.length > 0) return { kind: 'serials', items: serials };
  const watchesStock = settings.lowStockDialog && settings.stock && !lowStockSilenced.has(company.companyId);
  if (!answers.lowStock && watchesStock && DocTypeSpecs.of(state.docType).stockSign < 0) {
    const items = lowStockItems(state, settings.freeQty);
    if (items.length > 0) return { kind: 'lowStock', items };
  }
  return answers.keepOpen === undefined && asksPartial(state) ? { kind: 'partial' } : null;
}

/** Why the user may not save this document, or null. */
export function cannotSaveReason(
  { docType, invoiceId }: EditorState,
  { settings, can }: EditorSetup,
): PlainMessageId | null {
  const { create, amend } = docRights(docType);
  if (!can(invoiceId ? amend : create)) return 'err_noPermission';
  return settings.documents[docType] === false ? 'sales_err_typeOff' : null;
}
