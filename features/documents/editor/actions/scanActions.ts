import type { ItemListRow } from '@/data/items/item';
import { itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { BatchSerialRepository } from '@/data/stock/batchSerialRepository';
import { readQuery } from '@/data/store/readQuery';
import { toDecimal } from '@/domain/money/decimal';
import { fold } from '@/domain/stock/fold';
import { serialCount } from '@/domain/stock/serialCapacity';
import { groupScannedSerials, scanTokens } from '../../../stock/tracking/scannedSerials';
import { godownOf, itemsOfCode, noteInactive } from '../loading/itemsOfCode';
import { dispatchEdit } from '../model/editorDispatch';
import type { EditorSession, OpenEditor } from '../model/editorSession';
import { noScans, withBilledCodes } from '../model/scanResults';
import { newLineOf } from '../reducer/lineListCases';
import { billedItemIds } from '../returns/tiedToBill';
import { mergesSameItem } from '../saving/persist';
import type { EditorLine } from '../state/editorLine';
import { nextLineKey } from '../state/lineKey';
import { askForTracking, fillLine, readPartyRates } from './pickActions';

export type ScanOutcome = 'ignored' | 'not_found' | 'added' | 'failed';

/**
 * Waits until the session meets a condition. When the user answers a question, the session changes several times in a
 * row. The condition is checked only after the last change.
 */
async function sessionIs({ store }: OpenEditor, isMet: (session: EditorSession) => boolean) {
  while (!isMet(store.getState())) {
    await new Promise<void>((resolve) => {
      const stop = store.subscribe(() => {
        stop();
        resolve();
      });
    });
  }
}

/** Waits until the form is loaded. A cashier opens a new bill and scans at once. */
const isLoaded = (editor: OpenEditor) => sessionIs(editor, ({ load }) => load !== 'loading');

const dialogClosed = (editor: OpenEditor) => sessionIs(editor, ({ track }) => !track);

/**
 * Waits until the user has answered the question that a save has asked. The answer decides whether goods that were
 * scanned meanwhile go on this bill or on the next one.
 */
const saveAnswered = (editor: OpenEditor) =>
  sessionIs(editor, ({ question, isContinuing }) => question === null && !isContinuing);

function noteFailure({ store }: OpenEditor, codes: readonly string[], error: unknown) {
  store.setState(({ scans }) => ({
    scans: { ...scans, failed: { codes: [...(scans.failed?.codes ?? []), ...codes], error } },
  }));
}

/** Returns the key of the line that now contains the item. */
async function addScannedItem(editor: OpenEditor, item: ItemListRow): Promise<string> {
  // Reads the party's rate first. At its list price, the item would not be merged into the line that already has this
  // item at the party's rate.
  const rates = await readPartyRates(editor, [item.id]);
  await dialogClosed(editor);
  await editor.keys.finished();
  const { state } = editor.store.getState();
  // Uses the entry line, which may have a typed quantity. If it already has an item or a name, a new line is used.
  const enteredLine = state.quick.itemId || state.quick.name.trim() ? state.quick : null;
  const quick = enteredLine ? newLineOf(state) : state.quick;
  dispatchEdit(editor, { type: 'set', field: 'quick', value: quick });
  const pick = fillLine(editor, quick.key, item);
  dispatchEdit(editor, { type: 'applyPartyRates', rates });
  // An item that still needs a batch or serial numbers is not merged into another line: the dialog that asks for them
  // would not find its line.
  const { lines: linesBefore } = editor.store.getState().state;
  dispatchEdit(editor, { type: 'commitQuick', merge: !pick.tracking && mergesSameItem(state, editor.around().setup) });
  const changedLine = editor.store.getState().state.lines.find((line) => !linesBefore.includes(line));
  if (enteredLine) dispatchEdit(editor, { type: 'set', field: 'quick', value: enteredLine });
  askForTracking(editor, quick.key, pick, true);
  return changedLine?.key ?? quick.key;
}

/**
 * Asks which item is meant if several have the same code, e.g. because two offline devices gave one code to two items.
 * Resolves to null if none is picked.
 */
function askWhich({ store }: OpenEditor, code: string, items: readonly ItemListRow[]): Promise<ItemListRow | null> {
  return new Promise((resolve) => {
    const answer = (item: ItemListRow | null) => {
      store.setState({ sameCode: null });
      resolve(item);
    };
    store.setState({ sameCode: { code, items, answer } });
  });
}

async function addByCode(editor: OpenEditor, code: string): Promise<ScanOutcome> {
  await dialogClosed(editor);
  try {
    const matches = await itemsOfCode(editor, code);
    if (matches.length === 0) return 'not_found';
    const item = matches.length === 1 ? matches[0] : await askWhich(editor, code, matches);
    if (!item) {
      // On a phone, the user has just tapped the question away and knows that nothing was added.
      if (editor.around().presentation === 'tab') {
        editor.store.setState(({ scans }) => ({
          scans: { ...scans, unchosen: [...withBilledCodes(scans, [code]).unchosen, code] },
        }));
      }
      return 'ignored';
    }
    const lineKey = await addScannedItem(editor, item);
    editor.store.setState(({ scans }) => ({ scans: { ...scans, lineKey } }));
    return 'added';
  } catch (error) {
    noteFailure(editor, [code], error);
    return 'failed';
  }
}

async function addSerialLine(editor: OpenEditor, item: ItemListRow, serialNos: readonly string[]) {
  const rates = await readPartyRates(editor, [item.id]);
  const key = nextLineKey();
  dispatchEdit(editor, { type: 'addLine', line: { key } });
  const pick = fillLine(editor, key, item);
  dispatchEdit(editor, { type: 'applyPartyRates', rates });
  // Each piece of a box has its own serial number, so the line counts pieces.
  const factor = pick.unitChoices?.factor ?? null;
  const pieces = factor && toDecimal(factor).gt(1) ? pick.unitChoices : null;
  if (pieces) dispatchEdit(editor, { type: 'setLineUnit', key, unitCode: pieces.secondary });
  const { qty } = serialCount('1', '', serialNos.length, pieces?.factor, factor);
  dispatchEdit(editor, { type: 'setLineSerials', key, serialNos, qty });
  editor.store.setState(({ scans }) => ({ scans: { ...withBilledCodes(scans, serialNos), lineKey: key } }));
}

/**
 * Enters a scanned serial number on a line of its item that still lacks one, e.g. a line of an order. A line of its own
 * would bill the piece twice. Returns false if there is no such line.
 */
function fillMissingSerial(editor: OpenEditor, itemId: string, serialNo: string): boolean {
  const lacksOne = ({ qty, freeQty, serialNos, unitFactor, serialFactor }: EditorLine) =>
    serialCount(qty, freeQty, serialNos.length + 1, unitFactor, serialFactor).fits;
  const { lines } = editor.store.getState().state;
  const line = lines.find((one) => one.itemId === itemId && one.tracking === 'serial' && lacksOne(one));
  if (!line) return false;
  const { key, qty } = line;
  dispatchEdit(editor, { type: 'setLineSerials', key, serialNos: [...line.serialNos, serialNo], qty });
  editor.store.setState(({ scans }) => ({ scans: { ...withBilledCodes(scans, [serialNo]), lineKey: key } }));
  return true;
}

async function readSerials(editor: OpenEditor, tokens: readonly string[]) {
  const { company, tracking } = editor.around().setup;
  const { db, companyId } = company;
  const { state } = editor.store.getState();
  const query = BatchSerialRepository.serialOwnersQuery(companyId, tokens);
  const owners = tracking.serial ? await readQuery(db, query, BatchSerialRepository.mapSerialOwners) : null;
  // On a return, a scanned serial number is first looked up among those of the returned bill, since another item may
  // have the same number.
  const billedSerials = new Map(
    state.returning?.lines.flatMap(({ line: { itemId, serialNos } }) =>
      itemId ? serialNos.map((serialNo) => [fold(serialNo), { itemId, serialNo }]) : [],
    ),
  );
  const serialOf = (token: string) => billedSerials.get(fold(token)) ?? owners?.get(fold(token)) ?? null;
  const found = groupScannedSerials(tokens.map((token) => ({ token, serial: serialOf(token) })));
  const ids = found.byItem.map(({ itemId }) => itemId);
  const items =
    ids.length > 0 ? await readQuery(db, itemsByIdQuery(godownOf(editor), ids), ItemRepository.mapItems) : [];
  const billed = new Set(billedItemIds(state));
  const isBillable = ({ id, isActive, deletedAt }: ItemListRow) => billed.has(id) || (isActive && !deletedAt);
  return {
    ...found,
    items: items.filter(isBillable),
    inactive: items.filter((item) => !isBillable(item) && !item.deletedAt),
  };
}

/** The serial numbers on the bill. A piece that is scanned twice must not be charged twice. */
const serialsOnBill = ({ store }: OpenEditor): ReadonlySet<string> =>
  new Set(
    store.getState().state.lines.flatMap(({ itemId, serialNos }) => serialNos.map((no) => `${itemId} ${fold(no)}`)),
  );

async function addByTokens(editor: OpenEditor, tokens: readonly string[]) {
  const result = { added: 0, notFound: [] as string[], failed: [] as string[] };
  await dialogClosed(editor);
  const found = await readSerials(editor, tokens).catch((error: unknown) => noteFailure(editor, tokens, error));
  if (!found) return { ...result, failed: [...tokens] };
  const onBill = serialsOnBill(editor);
  for (const { itemId, serialNos: scanned } of found.byItem) {
    const serialNos = scanned.filter((serialNo) => !onBill.has(`${itemId} ${fold(serialNo)}`));
    if (serialNos.length === 0) continue;
    const item = found.items.find(({ id }) => id === itemId);
    const newPieces = item ? serialNos.filter((serialNo) => !fillMissingSerial(editor, itemId, serialNo)) : [];
    if (item && newPieces.length > 0) await addSerialLine(editor, item, newPieces);
    if (item) result.added += serialNos.length;
    else result.notFound.push(...serialNos);
    const inactive = found.inactive.find(({ id }) => id === itemId);
    if (inactive) noteInactive(editor, inactive.name, serialNos);
  }
  for (const token of found.unknown) {
    const outcome = await addByCode(editor, token);
    if (outcome === 'added') result.added += 1;
    else result[outcome === 'failed' ? 'failed' : 'notFound'].push(token);
  }
  return result;
}

/** Adds the piece with this serial number, e.g. a phone by its IMEI. Ignores a piece that is already on the bill. */
async function addBySerial(editor: OpenEditor, code: string): Promise<ScanOutcome> {
  if (!editor.around().setup.tracking.serial) return 'not_found';
  const { added, notFound, failed } = await addByTokens(editor, [code]);
  if (failed.length > 0) return 'failed';
  if (notFound.length > 0) return 'not_found';
  return added > 0 ? 'added' : 'ignored';
}

/**
 * Actions for scanned codes. A scanner is faster than the database, so the codes wait in a queue, and each is handled
 * only after the one before it.
 */
export function scanActions(editor: OpenEditor) {
  const { store, queue, around } = editor;
  const takesNoScans = () => store.getState().state.docType === 'expense';
  /** The names of the goods that were scanned after the document was saved, or their codes. */
  const tooLate: string[] = [];

  function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    const { nextBill, question, answers } = store.getState();
    if (nextBill === 'awaited' || (question && answers.andNew)) store.setState({ nextBill: 'scanned' });
    const result = queue.run(async () => {
      await isLoaded(editor);
      await saveAnswered(editor);
      return work();
    });
    // A save that is pressed meanwhile must also wait for the dialog that this scan opens.
    queue.waitFor(result.then(() => dialogClosed(editor)));
    return result;
  }

  async function scan(text: string, isSurelyCode: boolean): Promise<ScanOutcome> {
    const code = text.trim();
    if (!code || takesNoScans()) return 'ignored';
    return inTurn(async () => {
      const { presentation, tellTooLate } = around();
      if (store.getState().isClosing && presentation === 'tab') {
        const [item] = await itemsOfCode(editor, code).catch(() => []);
        tooLate.push(item?.name ?? code);
        tellTooLate(tooLate);
        return 'ignored';
      }
      const found = await addByCode(editor, code);
      const outcome = found === 'not_found' && isSurelyCode ? await addBySerial(editor, code) : found;
      const { scans } = store.getState();
      if (outcome === 'added') store.setState({ scans: { ...scans, added: scans.added + 1 } });
      const isListed = scans.notFound.includes(code) || scans.inactive.some((item) => item.code === code);
      if (outcome === 'not_found' && isSurelyCode && !isListed) {
        store.setState({ scans: { ...scans, notFound: [...scans.notFound, code] } });
      }
      return outcome;
    });
  }

  return {
    scanBarcode: (text: string) => scan(text, true),
    /** Adds the item with a typed code. Other texts are not listed as unknown codes, e.g. a part of an item's name. */
    scanTyped: (text: string) => scan(text, false),
    /** Notes a code that was scanned into a text box, if it is the code of an item: its goods are not on the bill. */
    async noteCodeInText(code: string): Promise<void> {
      if (takesNoScans()) return;
      await queue.run(async () => {
        const [item] = await itemsOfCode(editor, code).catch(() => []);
        if (!item) return;
        store.setState(({ scans }) => ({
          scans: { ...scans, inText: [...withBilledCodes(scans, [code]).inText, { code, name: item.name }] },
        }));
      });
    },
    /**
     * Adds items by serial numbers and item codes. Codes that could not be looked up are returned in `failed`, and also
     * listed in `scans`.
     */
    scanSerials: (text: string) => inTurn(() => addByTokens(editor, takesNoScans() ? [] : scanTokens(text))),
    clearScans: () => store.setState({ scans: noScans }),
  };
}
