/*
 * Finds an invoice-like document or a payment and turns it into an answer card. Both kinds are
 * first reduced to the same `Paper` shape, so the lookup, the choice between several matches and
 * the final card need no case for each type. A number leads to a search and possibly a choice,
 * whose id comes back as `chosenId`. Without a number or an id the newest record is shown.
 */
import type { AnswerMetric } from '@/core/assistant/answerViews';
import type { T } from '@/core/messages/useT';
import { invoiceNumbersQuery, mapDocNumbers, paymentNumbersQuery } from '@/data/assistant/docNumbers';
import { type InvoiceListRow, invoicesQuery, mapInvoiceListRow } from '@/data/documents/invoiceList';
import { mapPaymentListRow, type PaymentListRow, paymentsQuery } from '@/data/payments/paymentList';
import { dateText } from '../../../reports/model/reportPeriods';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import { lastDigits, matchDocNumber } from '../matchDocNumber';
import { isPaymentType, type RecordDocType, recordDocLabel, recordDocPath } from '../recordDocTypes';
import type { RecordTarget } from '../recordPlan';
import { dotted, moneyFigure } from './figures';
import { foundCard, type MaybeMetric, type RecordLoadContext, type RecordLoadResult, recordGone } from './recordCard';

/**
 * Also limits the queries, since each match is read separately.
 */
const OFFERED_DOCUMENTS = 5;

/** The data that cards of documents and payments have in common. */
interface Paper {
  readonly id: string;
  readonly number: string;
  readonly date: string;
  readonly party: string | null;
  /** Null if the user may not see the amount. */
  readonly main: AnswerMetric | null;
  /**
   * Entries can be false when a figure does not apply.
   */
  readonly others: readonly MaybeMetric[];
}

/**
 * Replaces the other figures of a cancelled record, so that no unused amount or balance due is
 * shown for it.
 */
const cancelled = (t: T) => [{ id: 'status', label: t('record_status'), text: t('record_cancelled') }];

function paymentPaper(payment: PaymentListRow, t: T): Paper {
  const { id, number, payDate, partyName, amountMinor, unusedMinor } = payment;
  const unused = unusedMinor > 0n && moneyFigure('unused', t('record_unused'), unusedMinor);
  return {
    id,
    number,
    date: dateText(payDate),
    party: partyName,
    main: moneyFigure('amount', t('record_amount'), amountMinor),
    others: payment.status === 'cancelled' ? cancelled(t) : [unused],
  };
}

/**
 * Only sales and purchases have a settlement. The balance is shown even at zero, but the due date
 * only while something is owed. A sale with 40000n received and 60000n open gives received,
 * balance and due date. Once it is fully paid, the due date is dropped.
 */
function settlement({ docType, receivedMinor, balanceMinor, dueDate }: InvoiceListRow, t: T): MaybeMetric[] {
  if (docType !== 'sale' && docType !== 'purchase') return [];
  return [
    receivedMinor > 0n &&
      moneyFigure('received', t(docType === 'sale' ? 'record_received' : 'record_paid'), receivedMinor),
    moneyFigure('balance', t('record_balanceDue'), balanceMinor),
    balanceMinor > 0n && !!dueDate && { id: 'due', label: t('record_dueDate'), text: dateText(dueDate) },
  ];
}

/**
 * Without `priced`, neither the total nor the settlement may appear, since both reveal amounts.
 * The cancelled status is still shown.
 */
const invoicePaper = (invoice: InvoiceListRow, t: T, priced: boolean): Paper => ({
  id: invoice.id,
  number: invoice.number,
  date: dateText(invoice.docDate),
  party: invoice.partyName || invoice.billingName,
  main: priced ? moneyFigure('total', t('record_total'), invoice.grandTotalMinor) : null,
  others: invoice.status === 'cancelled' ? cancelled(t) : priced ? settlement(invoice, t) : [],
});

/**
 * Queries for documents or payments of one type. `read` loads the record with the given id, or the newest if the id is
 * null.
 */
function papersOf(
  { get, companyId, costView, t }: RecordLoadContext,
  docType: RecordDocType,
  partyId: string | undefined,
) {
  if (isPaymentType(docType)) {
    // The party filter applies to both queries below, so a number is looked up only among that
    // party's payments if a party was named.
    const filter = { companyId, partyId, kind: docType === 'payment_in' ? 'in' : 'out' } as const;
    return {
      numbers: (search: string) => get(paymentNumbersQuery({ ...filter, search })),
      // Gives an array of at most one paper, and an empty one if nothing matches.
      read: async (id: string | null) =>
        (await get(paymentsQuery({ ...filter, id, limit: 1 }))).map((row) => paymentPaper(mapPaymentListRow(row), t)),
    };
  }
  const filter = { companyId, partyId, docType };
  // Amounts are hidden only if the type is priced at cost and the user has no cost view.
  const priced = costView || !pricedAtCost(docType);
  return {
    numbers: (search: string) => get(invoiceNumbersQuery({ ...filter, search })),
    read: async (id: string | null) =>
      (await get(invoicesQuery({ ...filter, id, limit: 1 }))).map((row) =>
        invoicePaper(mapInvoiceListRow(row), t, priced),
      ),
  };
}

/**
 * Loads the card of the document with the given number or, without a number, of the newest document. If several
 * documents have the number, the user chooses one.
 */
export async function loadDocumentCard(
  context: RecordLoadContext,
  { docType, number, name }: RecordTarget,
  chosenId: string | null,
): Promise<RecordLoadResult> {
  const { t } = context;
  if (!docType) return recordGone(t);
  const { numbers, read } = papersOf(context, docType, name?.id);
  async function withNumber(spokenNumber: string) {
    // The database query narrows by the last digits, or by the whole text if there are none.
    // `matchDocNumber` then decides which of the found numbers really match.
    const matches = matchDocNumber(
      spokenNumber,
      mapDocNumbers(await numbers(lastDigits(spokenNumber) ?? spokenNumber)),
    );
    // Cut before reading. With 7 matches, 5 are read in the order of the matches, and any that no
    // longer exists disappears in `flat`.
    return (await Promise.all(matches.slice(0, OFFERED_DOCUMENTS).map(({ id }) => read(id)))).flat();
  }
  // A chosen id takes precedence over the number. Otherwise the same number would match several
  // documents again and the question would repeat.
  const papers = number && !chosenId ? await withNumber(number) : await read(chosenId);

  const type = t(recordDocLabel(docType));
  const [paper] = papers;
  if (!paper) {
    return {
      status: 'none',
      message: number ? t('record_noNumber', { type, number }) : t('record_noDocument', { type }),
    };
  }
  // Only a search by number can get here, because a direct read returns one paper at most. Party
  // and date tell apart documents with the same number.
  if (papers.length > 1) {
    const options = papers.map((each) => ({ id: each.id, label: dotted(each.number, each.party, each.date) }));
    return { status: 'choose', options };
  }
  const head = { title: `${type} ${paper.number}`, subtitle: dotted(paper.date, paper.party) };
  return foundCard({ ...head, main: paper.main, link: recordDocPath(docType, paper.id) }, paper.others);
}
