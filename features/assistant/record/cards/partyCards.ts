/*
 * Builds three cards for a party: its general card, its dues and its loyalty points. Each loader
 * reads the party first and stops with the "gone" message if there is none, then runs its
 * remaining queries together and lists the figures in display order. Sales and purchases are
 * queried separately and combined here, which is where purchase amounts are held back from users
 * without `costView`. Figures that do not apply become false or null for `foundCard` to drop.
 */
import type { AnswerMetric } from '@/core/assistant/answerViews';
import type { T } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { SettingsRepository } from '@/data/company/settingsRepository';
import type { InvoiceListFilter } from '@/data/documents/invoiceFilter';
import type { InvoiceListRow } from '@/data/documents/invoiceList';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { LoyaltyRepository } from '@/data/parties/loyaltyRepository';
import type { PartyListRow } from '@/data/parties/partyList';
import { PartyRepository } from '@/data/parties/partyRepository';
import type { Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import { Loyalty, pointsText } from '@/domain/parties/loyalty';
import { balanceView, rupees } from '../../../parties/balanceView';
import { loyaltyRules } from '../../../parties/loyalty/loyaltyRules';
import { addressLine } from '../../../parties/partyContact';
import { dateText } from '../../../reports/model/reportPeriods';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import type { RecordAsk } from '../recordOpenSchema';
import { askedFigure, dotted, moneyFigure } from './figures';
import { foundCard, type RecordLoadContext, type RecordLoadResult, recordGone } from './recordCard';

/** Maximum number of overdue bills on the card of a party's dues. */
const SHOWN_BILLS = 5;
/**
 * Applies to each side separately, so up to 100 bills are merged before the earliest are picked.
 */
const READ_BILLS = 50;
/**
 * Earned and redeemed entries share this limit. If the entries read are all redemptions, the card
 * has no "last earned" figure.
 */
const READ_POINT_ENTRIES = 50;

async function readParty({ get, companyId }: RecordLoadContext, id: string): Promise<PartyListRow | undefined> {
  return PartyRepository.mapParties(
    await get(PartyRepository.partiesQuery({ companyId, id, status: 'all', limit: 1 })),
  )[0];
}

/** Runs the same query for the party's sales and for its purchases. */
function ofBothSides<Data>(
  { get, companyId, today }: RecordLoadContext,
  filter: Omit<InvoiceListFilter, 'companyId' | 'docType'>,
  queryOf: (filter: InvoiceListFilter) => SqlQuery,
  mapper: (rows: Row[]) => Data,
): Promise<[Data, Data]> {
  const read = (docType: 'sale' | 'purchase') => get(queryOf({ ...filter, companyId, today, docType })).then(mapper);
  return Promise.all([read('sale'), read('purchase')]);
}

const { invoicesQuery, invoicesCountQuery, totalsQuery, mapRows, mapCount, mapTotals } = InvoiceRepository;

/** Number, date and amount of a bill. The amount of a purchase is left out if the user may not see costs. */
const billText = ({ number, docDate, docType, grandTotalMinor }: InvoiceListRow, costView: boolean) =>
  dotted(number, dateText(docDate), costView || !pricedAtCost(docType) ? rupees(grandTotalMinor) : null);

/**
 * Gives false for zero and for negative amounts, so a side with nothing unpaid takes no row.
 */
const owed = (id: string, label: string, minor: bigint) => minor > 0n && moneyFigure(id, label, minor);

async function unpaid(context: RecordLoadContext, partyId: string) {
  const [sales, purchases] = await ofBothSides(context, { partyId }, totalsQuery, mapTotals);
  const figures = [
    owed('unpaid_sale', context.t('record_unpaidSales'), sales.unpaidMinor),
    context.costView && owed('unpaid_purchase', context.t('record_unpaidPurchases'), purchases.unpaidMinor),
  ];
  // Without `costView` the overdue sum covers sales alone, because a combined sum would disclose
  // purchase amounts. Overdue sales of ₹354 and purchases of ₹472 give ₹826 with the permission
  // and ₹354 without it.
  return { figures, overdueMinor: sales.overdueMinor + (context.costView ? purchases.overdueMinor : 0n) };
}

function balanceMetric({ balanceMinor }: PartyListRow, t: T): AnswerMetric {
  const { label, amount, value } = balanceView(balanceMinor);
  return { id: 'balance', label: t(label), text: amount, amount: value };
}

/**
 * Contact details appear only when asked for. The figure then exists even if nothing is saved, and
 * its id equals the ask, so `promoteAsk` can move it to the top.
 */
function contactMetric(party: PartyListRow, ask: RecordAsk | null, t: T): AnswerMetric | null {
  if (ask !== 'phone' && ask !== 'email' && ask !== 'gstin' && ask !== 'address') return null;
  const value = ask === 'address' ? addressLine(party.billingAddress, t) : party[ask];
  // Uses `||` and not `??`, so that blank text also reads as "Not saved".
  return askedFigure(ask, value?.trim() || t('record_notSaved'), t);
}

const headOf = ({ id, name }: PartyListRow, subtitle: string, main: AnswerMetric) => ({
  title: name,
  subtitle,
  main,
  link: paths.partyEdit(id),
});

export async function loadPartyCard(
  context: RecordLoadContext,
  partyId: string,
  ask: RecordAsk | null,
): Promise<RecordLoadResult> {
  const { t } = context;
  const party = await readParty(context, partyId);
  if (!party) return recordGone(t);
  // The two newest-bill queries return at most one row per side, and either side may be empty, so
  // `sale` and `purchase` can be undefined.
  const [{ figures }, [[sale], [purchase]], [lateSales, latePurchases]] = await Promise.all([
    unpaid(context, partyId),
    ofBothSides(context, { partyId, sort: 'date', limit: 1 }, invoicesQuery, mapRows),
    ofBothSides(context, { partyId, status: 'overdue' }, invoicesCountQuery, mapCount),
  ]);
  // Dates are compared as text, which works because the year comes first. If both bills have the
  // same date, the sale is shown.
  const last = purchase && (!sale || purchase.docDate > sale.docDate) ? purchase : sale;
  // Purchases are counted even without `costView`, since a count shows no amount.
  const overdueCount = lateSales + latePurchases;
  // A request for the last bill or the overdue count always gets a figure here, e.g. "No Sale bill
  // yet" or 0. Without it, `promoteAsk` would put "Not saved" at the top.
  return foundCard(headOf(party, party.phone, balanceMetric(party, t)), [
    ...figures,
    last
      ? askedFigure('last_bill', billText(last, context.costView), t)
      : ask === 'last_bill' && askedFigure(ask, t('record_noDocument', { type: t('docType_sale') }), t),
    (overdueCount > 0 || ask === 'overdue') && askedFigure('overdue', String(overdueCount), t),
    contactMetric(party, ask, t),
  ]);
}

export async function loadDuesCard(
  context: RecordLoadContext,
  partyId: string,
  ask: RecordAsk | null,
): Promise<RecordLoadResult> {
  const { t } = context;
  const party = await readParty(context, partyId);
  if (!party) return recordGone(t);
  const [{ figures, overdueMinor }, overdueBills] = await Promise.all([
    unpaid(context, partyId),
    ofBothSides(context, { partyId, status: 'overdue', limit: READ_BILLS }, invoicesQuery, mapRows),
  ]);
  // A bill without a due date is ranked by its own date. Hidden purchases must be removed before
  // the slice, or they would use up places and leave fewer than five sales. Bills due on the same
  // day are ordered by number, compared as text.
  const bills = overdueBills
    .flat()
    .filter(({ docType }) => context.costView || !pricedAtCost(docType))
    .map((bill) => ({ ...bill, due: bill.dueDate ?? bill.docDate }))
    .sort((a, b) => a.due.localeCompare(b.due) || a.number.localeCompare(b.number))
    .slice(0, SHOWN_BILLS);
  return foundCard(headOf(party, t('record_dues'), balanceMetric(party, t)), [
    ...figures,
    // An overdue amount of zero is left out, unless the user asked for it. `promoteAsk` shows "Not saved" for a
    // requested figure that is missing from the card.
    (overdueMinor > 0n || ask === 'overdue') && moneyFigure('overdue', t('record_overdue'), overdueMinor),
    ...bills.map(({ id, number, due, balanceMinor }) =>
      moneyFigure(`bill:${id}`, dotted(number, t('record_dueOn', { date: dateText(due) })), balanceMinor),
    ),
    contactMetric(party, ask, t),
  ]);
}

export async function loadLoyaltyCard(context: RecordLoadContext, partyId: string): Promise<RecordLoadResult> {
  const { get, companyId, today, t } = context;
  const party = await readParty(context, partyId);
  if (!party) return recordGone(t);
  const [points, settings, recent] = await Promise.all([
    get(LoyaltyRepository.balanceQuery(partyId)).then(LoyaltyRepository.mapPointRows),
    get(SettingsRepository.allQuery(companyId)).then(SettingsRepository.mapAll),
    get(LoyaltyRepository.recentQuery({ companyId, partyId, limit: READ_POINT_ENTRIES })).then(
      LoyaltyRepository.mapEntries,
    ),
  ]);
  // Points are held in hundredths as bigints: 1250 stands for 12.5 points. What has expired by
  // today is not included.
  const availableC = LoyaltyRepository.availableOn(points, today);
  // Takes the first entry of the kind, so it relies on the query returning the newest entries
  // first. A party with no such entry gets null and therefore no row.
  function latest(kind: string, id: string, label: string): AnswerMetric | null {
    const entry = recent.find((each) => each.kind === kind);
    if (!entry) return null;
    // Redemptions are stored as negative numbers. The label already says "redeemed", so -250 is
    // shown as 2.5.
    const pointsC = entry.pointsC < 0n ? -entry.pointsC : entry.pointsC;
    return { id, label, text: dotted(pointsText(pointsC), dateText(entry.date)) };
  }
  return foundCard(headOf(party, t('loyalty_points'), askedFigure('points', pointsText(availableC), t)), [
    moneyFigure('value', t('record_pointsValue'), Loyalty.valueMinor(loyaltyRules(settings), availableC)),
    latest('earn', 'last_earned', t('record_lastEarned')),
    latest('redeem', 'last_redeemed', t('record_lastRedeemed')),
  ]);
}
