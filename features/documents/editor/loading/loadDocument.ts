import { ChequeRepository } from '@/data/cashbank/chequeRepository';
import { billLeft, billLinesOf } from '@/data/documents/billLeft';
import { goodsLeftOf } from '@/data/documents/billReturns';
import { billSourceQuery, discountTaken } from '@/data/documents/conversionSource';
import type { Invoice } from '@/data/documents/invoice';
import type { InvoiceLine } from '@/data/documents/invoiceLine';
import { InvoiceRepository as Invoices } from '@/data/documents/invoiceRepository';
import { schemeAsBilled } from '@/data/documents/schemeAsBilled';
import type { BillLinkInput } from '@/data/finalizer/documents/documentInput';
import { versionOf } from '@/data/finalizer/filledFrom';
import { itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { invoiceEarnedQuery } from '@/data/parties/loyaltyQueries';
import type { Party } from '@/data/parties/partyList';
import { PartyRepository } from '@/data/parties/partyRepository';
import { customValuesOfRefused } from '@/data/rejections/notices';
import { settledAgain } from '@/data/rejections/settledAgain';
import { withPresentBatches } from '@/data/stock/presentBatches';
import type { DbReader } from '@/data/store/database';
import { readQuery } from '@/data/store/readQuery';
import { minor } from '@/data/store/rowReaders';
import { type DocType, DocTypeSpecs, parseDocType } from '@/domain/documents/documentTypes';
import { isReturn } from '../../../shared/documents/docFamily';
import { dueDateFor } from '../../../shared/documents/paymentTerms';
import type { ConvertSources, EditorPrefill, EditorTarget } from '../editorTarget';
import { type OpenedDocument, openedAs } from '../model/editorSession';
import { billPricingOf, issuingFirm } from '../model/issuingFirm';
import { mayLinkPayments } from '../model/paymentsAgain';
import type { EditorSetup } from '../model/useEditorSetup';
import { changeLines } from '../reducer/lineCases';
import { addPrefillLine, reduceEditor } from '../reducer/reduceEditor';
import {
  type BillToReturn,
  editorFromReturn,
  followingLinks,
  linkToBill,
  storedReturn,
} from '../returns/editorFromReturn';
import { withDiscountPerUnit } from '../returns/returningBill';
import { isAdvanceRow } from '../state/editorRules';
import { type EditorConversion, type EditorState, type EditorTerms, termsOfToday } from '../state/editorState';
import { blankPaidRow } from '../state/paidRow';
import { invoiceInBaseCurrency, lineInBaseCurrency } from './baseCurrency';
import { editorFromInvoice } from './editorFromInvoice';
import { billingOf, editorFromSources } from './editorFromSources';
import { inPieces } from './inPieces';
import { withItemFacts } from './itemFacts';
import { itemDisplayOf, itemPickFor, withUsedDetails } from './itemPickFor';
import { newDocument } from './newDocument';
import { partyRatesOf } from './partyRates';
import { partyPick } from './picks';
import { openSourcesOf, readSources } from './readSources';
import { restoreEditor } from './restoreEditor';
import { roundedToday } from './roundedToday';
import { onlyStillThere } from './stillThere';
import { stockPlaceOf } from './stockPlace';
import { storedDocumentOf } from './storedDocument';
import { taxedToday } from './taxedToday';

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
  const goods = inv.refInvoiceId ? await withPresentBatches(db, lines) : lines;
  return { inv: invoiceInBaseCurrency(inv), lines: goods.map((line) => lineInBaseCurrency(line, inv)), party };
}

/**
 * The firm's state, its GST registration and the rounding rules from the time when the document was made. They still
 * apply when the document is edited, and to its returns.
 */
async function termsAsBilled(inv: Invoice, setup: EditorSetup): Promise<EditorTerms> {
  const { registration: today } = issuingFirm({ firmId: inv.firmId, terms: termsOfToday }, setup);
  const registration = await schemeAsBilled(setup.company.db, inv, today);
  return {
    firm: { id: inv.firmId, stateCode: inv.sellerStateCode, registration },
    rounding: inv.agreed?.rounding ?? null,
  };
}

/** Reads a bill with what is left to return. The goods on `note`, the return that is being opened, count as left. */
async function billToReturn(billId: string, note: Invoice | null, setup: EditorSetup): Promise<BillToReturn | null> {
  const { db } = setup.company;
  const unreturned = await billLeft(db, billId, note?.id);
  if (unreturned?.bill.status !== 'finalized') return null;
  const { bill } = unreturned;
  const [lines, terms, party, { balanceMinor }, links, earnedC] = await Promise.all([
    withPresentBatches(db, unreturned.lines),
    termsAsBilled(bill, setup),
    readParty(db, bill.partyId),
    readQuery(db, Invoices.settlementQuery(billId), Invoices.mapSettlement),
    note ? readQuery(db, Invoices.billLinksQuery(note.id), Invoices.mapBillLinks) : [],
    readEarned(db, bill),
  ]);
  const ownLinks = links.filter(({ invoiceId }) => invoiceId === billId);
  return {
    left: {
      ...unreturned,
      bill: invoiceInBaseCurrency(bill),
      lines: lines.map((line) => lineInBaseCurrency(line, bill)),
    },
    correctedSince: note !== null && (bill.amendedAt ?? '') > (note.amendedAt ?? note.createdAt),
    party,
    owesMinor: ownLinks.reduce((owed, { amountMinor }) => owed + amountMinor, balanceMinor),
    earnedC,
    terms,
  };
}

/**
 * Links the lines of a stored or refused return to the lines of its bill. Returns null if the document returns no bill,
 * or if that bill can no longer be returned, e.g. because it was cancelled.
 */
async function linkedReturn(state: EditorState, note: Invoice, lines: readonly InvoiceLine[], setup: EditorSetup) {
  const { refInvoiceId } = state;
  const from = refInvoiceId && isReturn(state.docType) ? await billToReturn(refInvoiceId, note, setup) : null;
  if (!from || !refInvoiceId) return null;
  const billLines = await billLinesOf(setup.company.db, refInvoiceId, note.id);
  const tied = storedReturn(
    state,
    from,
    lines.map(({ id }) => billLines.get(id)),
    billPricingOf(state, setup),
  );
  return { from, tied };
}

const linkEntries = (links: readonly BillLinkInput[]) =>
  links.map(({ invoiceId, amountMinor }) => ({ invoiceId, amountMinor: String(amountMinor) }));

async function toEdit(id: string, setup: EditorSetup) {
  const { db, repos } = setup.company;
  const found = await readDocument(db, id);
  if (!found) return null;
  const { inv, lines, party } = found;
  const [terms, { left: unreturned }, links, converted, earnedC, sourceNos, custom] = await Promise.all([
    termsAsBilled(inv, setup),
    goodsLeftOf(db, id),
    readQuery(db, Invoices.billLinksQuery(id), Invoices.mapBillLinks),
    readQuery(db, billSourceQuery(id), (rows) => rows.length > 0),
    readEarned(db, inv),
    // The document opens even if these two queries fail. The save does not remove the values that the form lacks.
    readQuery(db, Invoices.lineSourcesQuery(id), Invoices.mapLineSources).catch(() => undefined),
    repos.masters.customValues(id).catch(() => undefined),
  ]);
  const billLinks = linkEntries(links);
  const asStored = editorFromInvoice(inv, lines, party, { terms, custom, billLinks, sourceNos, earnedC });
  const filled = withDiscountPerUnit(asStored, lines, unreturned);
  const returned = await linkedReturn(filled, inv, lines, setup);
  const state = returned?.tied ?? filled;
  const following = returned && followingLinks(filled, returned.from);
  const payableMinor = inv.grandTotalMinor - inv.loyaltyValueMinor;
  const stored = storedDocumentOf(state, {
    version: versionOf(inv),
    converted,
    payableMinor,
    links: billLinks,
  });
  const linksFollow = following !== null;
  return openedAs(following ? { ...state, billLinks: following } : state, { party, stored, linksFollow });
}

/**
 * The time fields of a blank form. Documents that are made from another one get them, too, so that their time follows
 * the clock until the user changes it.
 */
const timeOf = ({ docTime, filledIn }: EditorState) => ({ docTime, filledIn });

/**
 * Sets the taxes and the due date of a document that was made from another one, as on a new document. MRPs and item
 * descriptions are removed if the company has switched them off since.
 */
async function asNewBill(copy: EditorState, from: { inv: Invoice; party: Party | null }, setup: EditorSetup) {
  const state = withUsedDetails(await taxedToday(copy, from, setup), setup);
  const dated = setup.settings.dueDates && DocTypeSpecs.of(state.docType).dueDate;
  const creditDays = dated ? (from.party?.creditDays ?? 0) : 0;
  return creditDays > 0 ? { ...state, dueDate: dueDateFor(state.docDate, creditDays) } : state;
}

/** Adds whether a cheque that paid the order's advance was already deposited or withdrawn. */
async function withChequeState(conversion: EditorConversion, db: DbReader): Promise<EditorConversion> {
  const [order] = conversion.sources.filter(({ advanceMinor }) => advanceMinor !== '0');
  if (!order) return conversion;
  const closed = await readQuery(db, ChequeRepository.closedQuery(order.id), ChequeRepository.mapClosed);
  return { ...conversion, chequeHolds: closed.size > 0 };
}

/** Opens a refused document again as a new one. It gets a new id and, unless it is an expense, a new number. */
async function toRecreate(
  { inv, lines, party }: NonNullable<Awaited<ReturnType<typeof readDocument>>>,
  setup: EditorSetup,
) {
  const { db } = setup.company;
  const state = editorFromInvoice(inv, lines, party, { custom: await customValuesOfRefused(db, inv.id) });
  const returned = await linkedReturn(state, inv, lines, setup);
  // The return of a bill is set off against that bill again, as on a new return.
  const settled = returned ? null : await settledAgain(db, inv);
  const sources = inv.refInvoiceId ? [] : await openSourcesOf(db, inv.id);
  const conversion = sources.length > 0 ? await withChequeState(billingOf(sources), db) : null;
  // An advance belongs to its order. If the order can no longer be billed, e.g. because another bill was made from it,
  // this bill does not get the advance.
  const received = state.receivedRows.filter((row) => conversion || !isAdvanceRow(row));
  return openedAs(
    {
      ...(returned?.tied ?? state),
      invoiceId: null,
      revision: 0,
      number: inv.docType === 'expense' ? state.number : null,
      // A return keeps the terms of its bill, and is set off against it again. On other documents, points are worth
      // what they are today, and the supplier's current GST type applies.
      ...(returned
        ? { terms: returned.from.terms, billLinks: linkToBill(returned.from, inv.docType === 'credit_note') }
        : {
            billedPoints: null,
            billLinks: linkEntries(settled?.bills ?? []),
            ...(party && { supplierGstType: party.gstType }),
          }),
      receivedRows: received.length > 0 ? received : [blankPaidRow()],
      conversion,
    },
    {
      party,
      copiedId: inv.id,
      linksFollow: returned !== null,
      settledAgain: settled && { ...settled, payments: mayLinkPayments(inv.docType, setup) ? settled.payments : [] },
    },
  );
}

async function toCopy(copiedId: string, setup: EditorSetup) {
  const found = await readDocument(setup.company.db, copiedId);
  if (!found) return null;
  const { inv, lines, party } = found;
  if (inv.status === 'draft') return toRecreate(found, setup);
  const present = await withPresentBatches(setup.company.db, lines);
  const blank = newDocument(parseDocType(inv.docType), setup);
  const filled = editorFromInvoice(inv, present, party, { copy: true, today: blank.docDate });
  const copy = {
    ...roundedToday(filled, setup),
    // A new bill belongs to the default firm and godown if the company has switched the others off.
    ...(!setup.multiFirm && { firmId: blank.firmId }),
    ...(!setup.settings.godowns && { branchId: blank.branchId }),
  };
  return openedAs({ ...(await asNewBill(copy, found, setup)), ...timeOf(blank) }, { party, copiedId });
}

async function toReturn(docType: DocType, billId: string, setup: EditorSetup) {
  const blank = newDocument(docType, setup);
  const from = await billToReturn(billId, null, setup);
  if (!from) return openedAs(blank);
  const state = await onlyStillThere(editorFromReturn(docType, from, blank.docDate), setup);
  return openedAs({ ...state, ...timeOf(blank) }, { party: from.party, linksFollow: true });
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
      ...(await asNewBill(state, { inv: sources[0].inv, party }, setup)),
      // A bill with an order's advance stays on credit: a cash bill has a single payment of its full amount.
      paymentMode: state.receivedRows.some(isAdvanceRow) ? state.paymentMode : blank.paymentMode,
      conversion: state.conversion && (await withChequeState(state.conversion, db)),
      branchId: state.branchId || blank.branchId,
      ...timeOf(blank),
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
 * Loads the document that `target` describes, e.g. a stored bill or a copy of it. Throws if the lines of a stored bill
 * cannot be read: if the form opened without them, the next save would remove them.
 */
export async function loadDocument(target: EditorTarget, setup: EditorSetup): Promise<OpenedDocument | null> {
  const { id, docType, from, returnOf, copyOf, prefill, draft } = target;
  const completed = async (opened: OpenedDocument | null) => opened && withItemFacts(opened, setup);
  if (id) return completed(await toEdit(id, setup));
  const withCountableQty = ({ state, ...opened }: OpenedDocument) => ({
    ...opened,
    state: changeLines(state, (line) => inPieces(line, setup)),
  });
  if (from) return withCountableQty(await withItemFacts(await toConvert(docType, from, setup), setup));
  if (returnOf) return withCountableQty(await withItemFacts(await toReturn(docType, returnOf, setup), setup));
  if (copyOf) return completed(await toCopy(copyOf, setup));
  if (prefill) return toPrefill(docType, prefill, setup);
  return openedAs((draft && restoreEditor(draft)) || newDocument(docType, setup));
}
