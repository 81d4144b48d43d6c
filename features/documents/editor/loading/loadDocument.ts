import { todayIso } from '@/core/calendar/calendar';
import { billSourceQuery, discountTaken } from '@/data/documents/conversionSource';
import type { Invoice } from '@/data/documents/invoice';
import { InvoiceRepository as Invoices } from '@/data/documents/invoiceRepository';
import { goodsLeftOf, returnsQuery } from '@/data/documents/returnedGoods';
import { schemeAsBilled } from '@/data/documents/schemeAsBilled';
import { versionOf } from '@/data/finalizer/filledFrom';
import { itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { invoiceEarnedQuery } from '@/data/parties/loyaltyQueries';
import type { Party } from '@/data/parties/partyList';
import { PartyRepository } from '@/data/parties/partyRepository';
import { ownFieldsOfRefused } from '@/data/rejections/notices';
import type { DbReader } from '@/data/store/database';
import { readQuery } from '@/data/store/readQuery';
import { minor } from '@/data/store/rowReaders';
import { type DocType, DocTypeSpecs } from '@/domain/documents/documentTypes';
import { noTax } from '../../../shared/documents/lineTax';
import { dueDateFor } from '../../../shared/documents/paymentTerms';
import type { ConvertSources, EditorPrefill, EditorTarget } from '../editorTarget';
import { type OpenedDocument, openedAs } from '../model/editorSession';
import { issuingFirm } from '../model/issuingFirm';
import type { EditorSetup } from '../model/useEditorSetup';
import { changeLines } from '../reducer/lineCases';
import { addPrefillLine, reduceEditor } from '../reducer/reduceEditor';
import { isAdvanceRow } from '../state/editorRules';
import { type EditorState, type EditorTerms, termsOfToday } from '../state/editorState';
import { blankPaidRow } from '../state/paidRow';
import { invoiceInBaseCurrency, lineInBaseCurrency } from './baseCurrency';
import { billedPointsOf, editorFromInvoice } from './editorFromInvoice';
import { editorFromReturn } from './editorFromReturn';
import { billingOf, editorFromSources } from './editorFromSources';
import { inPieces } from './inPieces';
import { withItemFacts } from './itemFacts';
import { itemDisplayOf, itemPickFor } from './itemPickFor';
import { newDocument } from './newDocument';
import { partyRatesOf } from './partyRates';
import { partyPick } from './picks';
import { openSourcesOf, readSources } from './readSources';
import { restoreEditor } from './restoreEditor';
import { stockPlaceOf } from './stockPlace';
import { storedDocumentOf } from './storedDocument';

const readParty = async (db: DbReader, id: string | null | undefined) =>
  id ? readQuery(db, PartyRepository.partyQuery(id), PartyRepository.mapPartyOrNull) : null;

const readEarned = (db: DbReader, { id, docType }: Invoice) =>
  readQuery(db, invoiceEarnedQuery(id, docType === 'credit_note' ? 'revert' : 'earn'), ([row = {}]) => minor(row, 'n'));

async function readDocument(db: DbReader, id: string) {
  const inv = await readQuery(db, Invoices.invoiceQuery(id), Invoices.mapInvoiceOrNull);
  if (!inv) return null;
  const [lines, party] = await Promise.all([
    readQuery(db, Invoices.linesQuery(id), Invoices.mapLines),
    readParty(db, inv.partyId),
  ]);
  return { inv: invoiceInBaseCurrency(inv), lines: lines.map((line) => lineInBaseCurrency(line, inv)), party };
}

/** What a document that stays with its firm, or its return, is worked out under. */
async function termsAsBilled(inv: Invoice, setup: EditorSetup): Promise<EditorTerms> {
  const { registration: today } = issuingFirm({ firmId: inv.firmId, terms: termsOfToday }, setup);
  const registration = await schemeAsBilled(setup.company.db, inv, today);
  return {
    firm: { id: inv.firmId, stateCode: inv.sellerStateCode, registration },
    rounding: inv.agreed?.rounding ?? null,
  };
}

async function toEdit(id: string, setup: EditorSetup) {
  const { db, repos } = setup.company;
  const found = await readDocument(db, id);
  if (!found) return null;
  const { inv, lines, party } = found;
  const [terms, links, converted, earnedC, sourceNos, custom] = await Promise.all([
    termsAsBilled(inv, setup),
    readQuery(db, Invoices.billLinksQuery(id), Invoices.mapBillLinks),
    readQuery(db, billSourceQuery(id), (rows) => rows.length > 0),
    readEarned(db, inv),
    // A save erases neither of these for want of having read it.
    readQuery(db, Invoices.lineSourcesQuery(id), Invoices.mapLineSources).catch(() => undefined),
    repos.masters.customValues(id).catch(() => undefined),
  ]);
  const billLinks = links.map(({ invoiceId, amountMinor }) => ({ invoiceId, amountMinor: String(amountMinor) }));
  const state = editorFromInvoice(inv, lines, party, { terms, custom, billLinks, sourceNos, earnedC });
  const payableMinor = inv.grandTotalMinor - inv.loyaltyValueMinor;
  const stored = storedDocumentOf(state, {
    version: versionOf(inv),
    converted,
    payableMinor,
  });
  return openedAs(state, { party, stored });
}

/**
 * What is made from another document is due as any new one of its party. The form has no field for a tax that the company no
 * longer charges, so the new document could not be rid of it.
 */
function asNewBill(state: EditorState, party: Party | null, { settings: { gst, dueDates } }: EditorSetup): EditorState {
  const creditDays = dueDates && DocTypeSpecs.of(state.docType).dueDate ? (party?.creditDays ?? 0) : 0;
  const due = creditDays > 0 ? { ...state, dueDate: dueDateFor(state.docDate, creditDays) } : state;
  return gst ? due : changeLines(due, (line) => ({ ...line, ...noTax }));
}

/** A refused document comes back as it was typed: only its number and its place in the books are new. */
async function toRecreate(
  { inv, lines, party }: NonNullable<Awaited<ReturnType<typeof readDocument>>>,
  setup: EditorSetup,
) {
  const { db } = setup.company;
  const state = editorFromInvoice(inv, lines, party, { custom: await ownFieldsOfRefused(db, inv.id) });
  const returned = inv.refInvoiceId ? await readDocument(db, inv.refInvoiceId) : null;
  const sources = returned ? [] : await openSourcesOf(db, inv.id);
  const conversion = sources.length > 0 ? billingOf(sources) : null;
  // An advance came from an order, and stays with it once another bill has that.
  const received = state.receivedRows.filter((row) => conversion || !isAdvanceRow(row));
  return openedAs(
    {
      ...state,
      invoiceId: null,
      revision: 0,
      number: inv.docType === 'expense' ? state.number : null,
      ...(returned && { terms: await termsAsBilled(returned.inv, setup) }),
      // Only a return is taxed as its bill was.
      ...(party && !returned && { supplierGstType: party.gstType }),
      // The party has the points of a refused bill back, and uses them as they are worth now.
      billedPoints: returned && billedPointsOf(returned.inv, await readEarned(db, returned.inv)),
      receivedRows: received.length > 0 ? received : [blankPaidRow()],
      conversion,
    },
    { party, copiedId: inv.id },
  );
}

async function toCopy(copiedId: string, setup: EditorSetup) {
  const found = await readDocument(setup.company.db, copiedId);
  if (!found) return null;
  const { inv, lines, party } = found;
  if (inv.status === 'draft') return toRecreate(found, setup);
  const copy = editorFromInvoice(inv, lines, party, { copy: true, today: todayIso() });
  return openedAs(asNewBill(copy, party, setup), { party, copiedId });
}

async function toReturn(docType: DocType, billId: string, setup: EditorSetup) {
  const { db } = setup.company;
  const blank = newDocument(docType, setup);
  const found = await readDocument(db, billId);
  if (!found) return openedAs(blank);
  const { inv: bill, lines, party } = found;
  const [terms, { balanceMinor }, { left }, earnedC, notes] = await Promise.all([
    termsAsBilled(bill, setup),
    readQuery(db, Invoices.settlementQuery(billId), Invoices.mapSettlement),
    goodsLeftOf(db, billId),
    readEarned(db, bill),
    readQuery(db, returnsQuery(billId), (rows) => rows.map(Invoices.mapInvoice)),
  ]);
  const noteLines = await Promise.all(notes.map(({ id }) => readQuery(db, Invoices.linesQuery(id), Invoices.mapLines)));
  const state = editorFromReturn(
    docType,
    { bill, lines, party, left, notes, noteLines: noteLines.flat(), owesMinor: balanceMinor, earnedC, terms },
    blank.docDate,
  );
  return openedAs({ ...state, docTime: blank.docTime }, { party, linksFollow: true });
}

async function toConvert(docType: DocType, from: ConvertSources, setup: EditorSetup) {
  const { db } = setup.company;
  const blank = newDocument(docType, setup);
  const ids = [...new Set(from.sources)];
  const sources = await readSources(db, ids);
  if (!sources[0]) return openedAs(blank);
  const party = await readParty(db, sources[0].inv.partyId);
  const discounted = sources.some(({ inv }) => !inv.docDiscount.isZero());
  const state = editorFromSources(docType, sources, party, {
    today: blank.docDate,
    bulk: from.bulk,
    returned: from.returned,
    roundOff: blank.roundOff,
    ...(discounted && { discountTaken: await discountTaken(db, ids) }),
  });
  return openedAs(
    {
      ...asNewBill(state, party, setup),
      branchId: state.branchId || blank.branchId,
      docTime: blank.docTime,
    },
    { party },
  );
}

async function toPrefill(docType: DocType, { partyId, lines = [], source = null }: EditorPrefill, setup: EditorSetup) {
  const { db } = setup.company;
  let state = { ...newDocument(docType, setup), source };
  const itemIds = lines.map(({ itemId }) => itemId);
  const [party, items] = await Promise.all([
    readParty(db, partyId),
    readQuery(db, itemsByIdQuery(stockPlaceOf(state, setup), itemIds), ItemRepository.mapItems),
  ]);
  if (party) {
    const companyState = issuingFirm(state, setup).defaultPlace;
    const { dueDates } = setup.settings;
    state = reduceEditor(state, { type: 'setParty', party: partyPick(party), companyState, dueDates });
  }
  for (const line of lines) {
    const item = items.find(({ id, isActive, deletedAt }) => id === line.itemId && isActive && !deletedAt);
    if (item) state = addPrefillLine(state, itemPickFor(item, { state, stored: null }, setup), line);
  }
  state = reduceEditor(state, { type: 'applyPartyRates', rates: await partyRatesOf(state, itemIds, setup) });
  return openedAs(state, { party, itemDisplay: Object.assign({}, ...items.map(itemDisplayOf)) });
}

/**
 * Reads what a target asks for; null when that document is not on this device. It fails rather than open a document
 * without its lines, links or party, which a save would then erase.
 */
export async function loadDocument(target: EditorTarget, setup: EditorSetup): Promise<OpenedDocument | null> {
  const { id, docType, from, returnOf, copyOf, prefill, draft } = target;
  const completed = async (opened: OpenedDocument | null) => opened && withItemFacts(opened, setup);
  if (id) return completed(await toEdit(id, setup));
  const counted = ({ state, ...opened }: OpenedDocument) => ({
    ...opened,
    state: changeLines(state, (line) => inPieces(line, setup)),
  });
  if (from) return counted(await withItemFacts(await toConvert(docType, from, setup), setup));
  if (returnOf) return counted(await withItemFacts(await toReturn(docType, returnOf, setup), setup));
  if (copyOf) return completed(await toCopy(copyOf, setup));
  if (prefill) return toPrefill(docType, prefill, setup);
  return openedAs((draft && restoreEditor(draft)) || newDocument(docType, setup));
}
