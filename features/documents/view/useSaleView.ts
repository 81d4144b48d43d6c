import { useCallback, useMemo } from 'react';
import { todayIso } from '@/core/calendar/calendar';
import { allReads } from '@/core/company/useRepoQuery';
import type { PlainMessageId } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useSourceLabel } from '@/core/products/contributions';
import { chargesLeft } from '@/data/documents/billLeft';
import type { InvoiceLine } from '@/data/documents/invoiceLine';
import { Conversion } from '@/domain/documents/conversion';
import { DocTypeSets, moneyWay } from '@/domain/documents/docTypeSets';
import type { DocType } from '@/domain/documents/documentTypes';
import { goodsLeft, nothingLeft } from '@/domain/documents/goodsLeft';
import { type PaymentCommandResult, usePaymentActions } from '../../payments/usePaymentActions';
import { docFamily, isReturn } from '../../shared/documents/docFamily';
import { saleStatus } from '../../shared/documents/saleStatus';
import { useLockedDay } from '../../shared/editing/lockedDay';
import { amountIfAny } from '../../shared/values/amounts';
import { convertPath, returnPath } from '../convert/convertPath';
import { sourceRow } from '../convert/sourceRow';
import type { ConvertSources } from '../editor/editorTarget';
import { useDocAccess } from '../useDocAccess';
import { useDocumentRules } from '../useDocumentRules';
import { saleViewRecord } from './saleViewRecord';
import { useSaleActions } from './useSaleActions';
import { useStoredDocument, type WatchedDocument } from './useStoredDocument';

const lockMessages = new Map<string | null | undefined, PlainMessageId>([
  ['irn', 'sales_locked_irn'],
  ['eway', 'sales_locked_eway'],
  ['filed', 'sales_locked_filed'],
]);

const goodsOf = (lines: readonly InvoiceLine[]) =>
  lines.filter(({ kind }) => kind !== 'charge').map((line) => ({ ...line, name: line.description }));

function isFullyReturned({ lines, returned }: WatchedDocument): boolean {
  if (returned.length === 0 || chargesLeft(lines, returned).length > 0) return false;
  return nothingLeft(goodsLeft(goodsOf(lines), goodsOf(returned)).left);
}

export type SaleViewModel = ReturnType<typeof useSaleView>;

/**
 * One stored document of any type: what its page shows, and what its user may do with it. With null for the id, nothing
 * is loaded.
 */
export function useSaleView(id: string | null, { navigate }: { readonly navigate: (path: string) => void }) {
  const stored = useStoredDocument(id);
  const rules = useDocumentRules(id);
  const read = allReads(stored, rules.read);
  // Null until the rules are loaded too, so that the document never appears without its actions.
  const doc = read.isLoading || read.error ? null : stored.doc;
  const { invoice = null, row = null } = doc ?? {};
  const docType = invoice?.docType ?? 'sale';
  const access = useDocAccess();
  const actions = useSaleActions({ docType, navigate });
  const payments = usePaymentActions({ kind: moneyWay(docType), navigate });
  const sourceLabel = useSourceLabel(invoice?.source ?? null);
  const view = useMemo(() => doc && saleViewRecord(doc, sourceLabel), [doc, sourceLabel]);
  const today = todayIso();

  const cancelled = invoice?.status === 'cancelled';
  const locked = Boolean(invoice?.lockedReason);
  const isNotCancelled = invoice !== null && !cancelled;
  const lockedDay = useLockedDay()(isNotCancelled ? invoice.docDate : null);
  const changeable = isNotCancelled && !locked && !lockedDay;
  // A challan or an order, for example, can be cancelled even if its date is in a locked period: the cancellation is
  // dated today.
  const mayEnd = isNotCancelled && !locked && (!lockedDay || DocTypeSets.unposted.has(docType)) && actions.canCancel;
  const canEnd = mayEnd && !rules.endRefusal;
  const returnType = isNotCancelled && doc && !isFullyReturned(doc) ? access.returnOf(docType) : null;
  const targets = access.targetsOf(docType);
  const source =
    doc && row && Conversion.isSource(docType)
      ? {
          row: sourceRow(row, doc.sourceLinks, today),
          targets,
          advance: amountIfAny(row.receivedOnBillMinor),
          canConvert: targets.length > 0,
          needsReturnGoods: access.needsReturnGoods(docType),
          convert: (sourceId: string, target: DocType, returned?: ConvertSources['returned']) =>
            navigate(convertPath(target, { sources: [sourceId], returned })),
        }
      : null;
  const creditBill = isNotCancelled && invoice.paymentMode === 'credit' && DocTypeSets.payable.has(docType);
  // A return can be refunded only if the party's balance shows money to pay back: by the shop to a customer, or by a
  // supplier to the shop. If the return only reduced an unpaid balance, there is nothing to refund.
  const creditSide = moneyWay(docType) === 'out' ? 'pay' : 'receive';
  const isRefundable = isNotCancelled && isReturn(docType) && view?.partyBalance.side === creditSide;
  const canRelink = creditBill && payments.access.canLink;
  const onThisBill = (command: typeof payments.applyAdvance) => async (): Promise<PaymentCommandResult> =>
    invoice ? command(invoice.id) : { ok: false, message: 'err_unknown' };

  return {
    ...read,
    view,
    status: row && saleStatus(row, today),
    pending: invoice?.syncStatus === 'pending',
    cancelled,
    locked,
    /** The message that the document is in a locked period. Null if it is not, or if the document is cancelled. */
    lockedDay:
      lockedDay && canEnd ? { message: 'err_lockedDayEnds' as const, values: lockedDay.values ?? {} } : lockedDay,
    /**
     * The message that tells why the document can be neither cancelled nor deleted, e.g. because it has a return. Null
     * if nothing prevents this, and also if the document is cancelled or locked, or the user lacks the right to cancel.
     */
    endRefusal: mayEnd ? rules.endRefusal : null,
    showsPrices: access.maySeePrices(docType),
    lockedMessage: lockMessages.get(invoice?.lockedReason) ?? 'sales_locked_other',
    can: {
      edit: changeable && rules.editable && actions.canAmend,
      copy: invoice !== null && actions.canCopy,
      cancel: canEnd && !isReturn(docType),
      delete: canEnd && !lockedDay,
      print: invoice !== null && access.mayPrint(docType),
      convertToReturn: returnType !== null,
      receivePayment: (creditBill || isRefundable) && (row?.balanceMinor ?? 0n) > 0n && payments.access.canCreate,
      applyAdvance: canRelink && Boolean(view?.advanceAvailable),
      moveExtraToAdvance: canRelink && Boolean(view?.overReceived),
    },
    convertToReturn() {
      if (invoice && returnType) navigate(returnPath(returnType, invoice.id));
    },
    openItem: useCallback((itemId: string) => navigate(paths.itemEdit(itemId)), [navigate]),
    refInvoice:
      invoice && isReturn(docType)
        ? { number: invoice.refInvoiceNumber, date: invoice.refInvoiceDate, id: invoice.refInvoiceId }
        : null,
    actions,
    source,
    payments: {
      busy: payments.busy,
      receive: () =>
        void (
          invoice && payments.receive(isRefundable ? { partyId: `${invoice.partyId}` } : { invoiceId: invoice.id })
        ),
      applyAdvance: onThisBill(payments.applyAdvance),
      moveExtraToAdvance: onThisBill(payments.moveExtraToAdvance),
      openReceipt: (paymentId: string) => payments.view({ id: paymentId }),
      openBill: (bill: { readonly invoiceId: string; readonly docType: string }) =>
        navigate((bill.docType === 'expense' ? paths.expenseEdit : docFamily(bill.docType).paths.view)(bill.invoiceId)),
    },
  };
}
