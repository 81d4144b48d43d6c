import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { LedgerQueries } from '@/data/ledger/ledgerQueries';
import { PartyRepository } from '@/data/parties/partyRepository';
import { PartyTransactions, type PartyTxnRow } from '@/data/parties/partyTransactions';
import { mapOpenBills, openBillsQuery } from '@/data/payments/allocations';
import { mapPartyAccount, partyAccountQuery } from '@/data/payments/partyAccount';
import type { DbReader } from '@/data/store/database';
import { readQuery } from '@/data/store/readQuery';
import { shop } from '@/data/testing/company';
import { accountPlaces, owedAt, standingOf, type Way } from '@/domain/payments/partyAccount';
import { loadDuesCard } from '../assistant/record/cards/partyCards';
import { owedView } from '../payments/editor/owedView';

const { t } = createFormatter('en', english);
const { companyId } = shop;
const noLimit = 10_000;

export const inPaise = (text: unknown) => BigInt(`${text ?? '0.00'}`.replace(/[₹,.]/g, ''));

/**
 * Returns the amount that a row on a party's page adds to the party's balance. An order adds 0, since only the bills
 * made from it are owed.
 */
function owedOnRow({ docType, balanceMinor }: PartyTxnRow): bigint {
  const open = balanceMinor ?? 0n;
  const place = accountPlaces.get(docType.replace('payment_', ''));
  if (place) return owedAt(place, open, 'in');
  return docType === 'opening_receivable' ? open : docType === 'opening_payable' ? -open : 0n;
}

/**
 * What a party owes according to each part of the app, e.g. its page or the assistant. Negative if the shop owes the
 * party.
 */
export async function readPartyBalances(db: DbReader, partyId: string, today: string): Promise<Record<string, bigint>> {
  const filter = { companyId, id: partyId, status: 'all' } as const;
  const [listed] = await readQuery(db, PartyRepository.partiesQuery(filter), PartyRepository.mapParties);
  const rows = PartyTransactions.windowQuery(companyId, partyId, noLimit, 0, { today });
  const account = await readQuery(db, partyAccountQuery(partyId), mapPartyAccount);
  function formTotal(way: Way) {
    const { total, bills, older, credit } = owedView(standingOf(account, way)) ?? {};
    // The total is 0 if the party has credit instead of debt. The balance is then calculated from the parts.
    return inPaise(total?.value) || inPaise(bills?.value) + inPaise(older?.value) - inPaise(credit?.value);
  }
  const get = ({ sql, params }: ReturnType<typeof partyAccountQuery>) => db.getAll(sql, params);
  const context = { get, companyId, today, costView: true, stock: true, godowns: true, t };
  const answer = await loadDuesCard(context, partyId, null);
  const dues = answer.status === 'card' ? answer.card.main : null;
  return {
    list: listed?.balanceMinor ?? 0n,
    page: (await readQuery(db, rows, PartyTransactions.mapRows)).reduce((sum, row) => sum + owedOnRow(row), 0n),
    paper: await readQuery(db, LedgerQueries.partyBalanceQuery({ companyId, partyId }), LedgerQueries.mapBalance),
    receipt: formTotal('in'),
    payment: -formTotal('out'),
    assistant: inPaise(dues?.amount) * (dues?.label === t('parties_toPay') ? -1n : 1n),
  };
}

/**
 * The open amounts of a party's bills, both as its payment forms offer them and as the lists of documents show them.
 */
export async function readOpenBills(db: DbReader, partyId: string, today: string) {
  const offered = (way: Way) =>
    [shop.firmId, shop.otherFirmId].map((firmId) =>
      readQuery(db, openBillsQuery(companyId, partyId, null, way, firmId), mapOpenBills),
    );
  const listed = (['sale', 'purchase', 'expense'] as const).map((docType) =>
    readQuery(
      db,
      InvoiceRepository.invoicesQuery({ companyId, docType, partyId, today, limit: noLimit }),
      InvoiceRepository.mapRows,
    ),
  );
  const bills = (await Promise.all([...offered('in'), ...offered('out')])).flat();
  const open = (await Promise.all(listed)).flat().filter(({ balanceMinor }) => balanceMinor > 0n);
  return {
    offered: Object.fromEntries(bills.map(({ invoiceId, openMinor }) => [invoiceId, openMinor])),
    listed: Object.fromEntries(open.map(({ id, balanceMinor }) => [id, balanceMinor])),
  };
}

/** The expected result if all parts of the app show the same value. */
export const everywhere = <Figures extends object, Value>(figures: Figures, value: Value): Record<string, Value> =>
  Object.fromEntries(Object.keys(figures).map((place) => [place, value]));
