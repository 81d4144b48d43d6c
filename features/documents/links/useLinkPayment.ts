import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import type { PlainMessageId } from '@/core/messages/useT';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import type { LinkCandidate } from '@/data/documents/linkedDocuments';
import { mapPartyAccount, partyAccountQuery } from '@/data/payments/partyAccount';
import { Allocation, type AllocationRow } from '@/domain/documents/allocation';
import { BillLinks } from '@/domain/documents/billLinks';
import { DocTypeSets, moneyWay } from '@/domain/documents/docTypeSets';
import { larger } from '@/domain/money/larger';
import { smaller } from '@/domain/money/smaller';
import { offsetMinor, refundedMinor } from '@/domain/payments/partyAccount';
import { type AmountView, absAmount, amountView } from '../../shared/values/amounts';
import { countedPaise } from '../../shared/values/paiseText';
import type { BillLinkEntry } from '../editor/state/editorState';
import { linkCandidateTypes, linkRowError, linkTypeLabel, matchesLinkSearch } from './linkAmounts';

export interface LinkPaymentArgs {
  readonly enabled: boolean;
  readonly billId: string | null;
  readonly isNew: boolean;
  readonly docType: string;
  readonly partyId: string | null;
  readonly partyName: string;
  readonly firmId: string;
  /** The bill's total less the value of its loyalty points. */
  readonly totalMinor: bigint;
  /** Amount paid or received with the bill itself. */
  readonly onBillMinor: bigint;
  /** Amount of the payments that are already linked to the bill. */
  readonly paymentLinkedMinor: bigint;
  readonly links: readonly BillLinkEntry[];
  readonly onDone: (links: BillLinkEntry[]) => void;
}

export interface LinkCandidateRow {
  readonly invoiceId: string;
  readonly docType: string;
  readonly typeLabel: PlainMessageId;
  readonly ref: string;
  readonly date: string;
  readonly amount: AmountView;
  /** The part of this bill that stays open once the typed amount is set off against it. */
  readonly available: AmountView;
  readonly checked: boolean;
  readonly linkedText: string;
  readonly error: PlainMessageId | null;
}

/** The amount typed for each ticked bill, by the bill's id. */
type Typed = ReadonlyMap<string, string>;

const typedOf = (rows: readonly AllocationRow[]): Typed =>
  new Map(rows.map(({ invoiceId, amountMinor }) => [invoiceId, absAmount(amountMinor)]));

const minorOf = (text = '') => larger(countedPaise(text), 0n);

/**
 * Subtracts refunds from the open returns, the oldest first, because refunds are not linked to the returns that they
 * pay back.
 */
function withoutRefunded(candidates: readonly LinkCandidate[], refunded: bigint): readonly LinkCandidate[] {
  let remainingRefund = refunded;
  if (remainingRefund === 0n) return candidates;
  return candidates.flatMap((bill) => {
    if (!DocTypeSets.returns.has(bill.docType)) return bill;
    const refundedHere = smaller(remainingRefund, bill.availableMinor - bill.linkedMinor);
    remainingRefund -= refundedHere;
    return refundedHere < bill.availableMinor ? { ...bill, availableMinor: bill.availableMinor - refundedHere } : [];
  });
}

export type LinkPaymentModel = ReturnType<typeof useLinkPayment>;

/**
 * Sets a document off against open documents on the other side of the same party, e.g. a sale against purchases. Writes
 * nothing: the links are saved with the document.
 */
export function useLinkPayment(args: LinkPaymentArgs) {
  const { docType, partyId, firmId, totalMinor, onBillMinor } = args;
  const { companyId } = useCompanyData();
  const [open, setOpen] = useState(false);
  const [typed, setTyped] = useState<Typed>(new Map());
  /**
   * The amount of each unticked bill, restored when the bill is ticked again. It is not restored if it no longer fits,
   * or if the amount left to link is no longer `room`.
   */
  const [unticked, setUnticked] = useState<ReadonlyMap<string, { text: string; room: bigint }>>(new Map());
  const [type, setType] = useState('all');
  const [search, setSearch] = useState('');

  const docTypes = linkCandidateTypes(docType);
  const billId = args.billId ?? '';
  const read = useRecordQuery(
    open && partyId ? InvoiceRepository.linkCandidatesQuery({ companyId, partyId, firmId, docTypes, billId }) : null,
    InvoiceRepository.mapLinkCandidates,
  );
  const settlesBill = DocTypeSets.payable.has(docType);
  const account = useRecordQuery(open && partyId && settlesBill ? partyAccountQuery(partyId) : null, mapPartyAccount);
  const candidates = withoutRefunded(read.data, refundedMinor(account.data, moneyWay(docType), firmId));

  const toLink = larger(totalMinor - onBillMinor - args.paymentLinkedMinor, 0n);
  const leftToLink = [...typed.values()].reduce((rest, text) => rest - minorOf(text), toLink);
  const wrongRow = candidates.some((bill) => linkRowError(typed.get(bill.invoiceId), bill.availableMinor));
  const rowsError = wrongRow ? 'link_err_fixRows' : null;
  const error: PlainMessageId | null = leftToLink < 0n ? 'link_err_overLinked' : rowsError;

  const rows = candidates
    .filter((bill) => (type === 'all' || bill.docType === type) && matchesLinkSearch(bill, search))
    .map((bill): LinkCandidateRow => {
      const text = typed.get(bill.invoiceId);
      return {
        invoiceId: bill.invoiceId,
        docType: bill.docType,
        typeLabel: linkTypeLabel(bill.docType),
        ref: bill.supplierBillNo || bill.number,
        date: bill.docDate,
        amount: amountView(bill.totalMinor),
        available: amountView(larger(bill.availableMinor - minorOf(text), 0n)),
        checked: text !== undefined,
        linkedText: text ?? '',
        error: linkRowError(text, bill.availableMinor),
      };
    });

  const setAmount = (invoiceId: string, text: string) => setTyped((last) => new Map(last).set(invoiceId, text));

  return {
    available: args.enabled && docTypes.length > 0 && Boolean(partyId),
    open,
    start() {
      setTyped(typedOf(args.links.map((link) => ({ ...link, amountMinor: BigInt(link.amountMinor) }))));
      setUnticked(new Map());
      setType('all');
      setSearch('');
      setOpen(true);
    },
    close: () => setOpen(false),
    partyName: args.partyName,
    total: amountView(totalMinor),
    amountToLink: amountView(toLink),
    onBill: amountView(onBillMinor),
    remaining: amountView(larger(leftToLink, 0n)),
    isLoading: read.isLoading || account.isLoading,
    /** Why the party's bills or balance could not be read. */
    readError: read.error ?? account.error,
    retry: read.error ? read.retry : account.retry,
    rows,
    empty: open && !read.isLoading && !read.error && candidates.length === 0,
    types: [
      { id: 'all', label: 'link_allTransactions' as PlainMessageId },
      ...docTypes.map((id) => ({ id, label: linkTypeLabel(id) })),
    ],
    type,
    setType,
    search,
    setSearch,
    toggle(invoiceId: string) {
      const text = typed.get(invoiceId);
      if (text !== undefined) {
        setUnticked(new Map(unticked).set(invoiceId, { text, room: leftToLink + minorOf(text) }));
        return setTyped(new Map([...typed].filter(([id]) => id !== invoiceId)));
      }
      const formerEntry = unticked.get(invoiceId);
      const formerText = formerEntry?.room === leftToLink ? formerEntry.text : '';
      const available = candidates.find((bill) => bill.invoiceId === invoiceId)?.availableMinor ?? 0n;
      const fillMinor = BillLinks.fill(leftToLink, available);
      const fits = minorOf(formerText) > 0n && minorOf(formerText) < fillMinor;
      if (fillMinor > 0n) setAmount(invoiceId, fits ? formerText : absAmount(fillMinor));
    },
    setAmount,
    showAuto: args.isNew,
    auto() {
      const bills = candidates.map((bill) => ({ ...bill, balanceMinor: bill.availableMinor }));
      const maxMinor = settlesBill ? smaller(toLink, offsetMinor(account.data, moneyWay(docType))) : toLink;
      setTyped(typedOf(Allocation.auto(maxMinor, bills).rows));
    },
    reset: () => setTyped(new Map()),
    error,
    done(): boolean {
      if (error) return false;
      const links = [...typed].map(([invoiceId, text]) => ({ invoiceId, amountMinor: `${minorOf(text)}` }));
      args.onDone(links.filter(({ amountMinor }) => amountMinor !== '0'));
      setOpen(false);
      return true;
    },
  };
}
