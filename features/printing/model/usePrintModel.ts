/*
 * Reads what a document or a payment needs for printing, and turns it into a model with functions
 * that give its page and its receipt. Both public hooks take the same path: they gather the reads,
 * wait until all have succeeded, wrap the model builder in a printable, and pass it to
 * useRenderings, which adds the print settings. A pending read, a failed one and a missing record
 * all give a null model; notFound singles out the last.
 */
import { useMemo } from 'react';
import { usePermissions } from '@/core/company/permissions';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import { useProduct } from '@/core/products/productProvider';
import { PaymentRepository } from '@/data/payments/paymentRepository';
import { Perm } from '@/domain/company/permissions';
import type { ReceiptOptions } from '@/printing/model/receiptOptions';
import { foldReceipt } from '@/printing/receipts/latin';
import { maySeeSettledBills } from '../../shared/documents/docFamily';
import { usePrintSettings } from '../settings/printSettings';
import { documentPrintModel } from './documentModel';
import { useDocumentRecords, usePrintedParty } from './documentRecords';
import { paymentPrintModel } from './paymentModel';
import { type Printable, printableDocument, printablePayment } from './printable';
import { usePrintShop } from './printShop';
import { useGathered } from './useGathered';

export interface PrintModelOptions {
  readonly asChallan?: boolean;
}

/**
 * The settings come in only here, when a page or receipt is asked for. Another theme or receipt
 * option therefore needs no new printable and no new reads.
 */
function useRenderings<Model>(printable: Printable<Model> | null) {
  const settings = usePrintSettings();
  return {
    printable,
    model: printable?.model ?? null,
    html: (theme: string = settings.theme) => printable?.page(theme) ?? null,
    receipt: (changes?: Partial<ReceiptOptions>) =>
      printable && foldReceipt(printable.receipt({ ...settings.receipt, ...changes })),
  };
}

/**
 * A document, ready to print. The model is null until all reads for this id have succeeded, and if there is no such
 * document.
 */
export function usePrintModel(id: string | null, { asChallan = false }: PrintModelOptions = {}) {
  const t = useT();
  const product = useProduct();
  const { data, ...read } = useDocumentRecords(id);
  const { invoice } = data;
  const allRead = !read.isLoading && !read.error;
  const printable = useMemo(() => {
    if (!allRead || !invoice || !data.shop.company) return null;
    // The inner t is the one that printableDocument passes in, not the hook's. With the outer t,
    // the model would be tied to the app's language, even where another is asked for.
    return printableDocument((t) => documentPrintModel({ ...data, invoice }, { t, product, asChallan }), t);
  }, [allRead, data, invoice, t, product, asChallan]);

  return {
    ...read,
    ...useRenderings(printable),
    notFound: id !== null && allRead && !invoice,
    /** Whether the document can be printed without a preview: it is no draft, and has lines. */
    ready: printable !== null && invoice?.status !== 'draft' && data.lines.length > 0,
    invoice,
  };
}

/**
 * A payment, ready to print. The model is null until all reads for this id have succeeded, and if there is no such
 * payment.
 */
export function usePaymentPrintModel(id: string | null) {
  const t = useT();
  const shop = usePrintShop(id !== null);
  const stored = useRecordQuery(
    id === null ? null : PaymentRepository.paymentQuery(id),
    PaymentRepository.mapPaymentOrNull,
  );
  const payment = stored.data;
  // The party's id is known only once the payment has been read, so its read follows in a later
  // render. The names must be the same in each render, because useGathered makes each result a
  // dependency of its memo.
  const { data, ...read } = useGathered({
    shop,
    payment: stored,
    links: useRecordQuery(id === null ? null : PaymentRepository.linksQuery(id), PaymentRepository.mapLinks),
    ...usePrintedParty(payment?.partyId, shop.data.values),
  });
  const allRead = !read.isLoading && !read.error;
  const { can } = usePermissions();
  const printable = useMemo(() => {
    if (!allRead || !payment || !data.shop.company) return null;
    // Worked out inside the memo, with can as a dependency, so that a change of rights builds the
    // model again.
    const rights = { seesCosts: can(Perm.costView), showsBills: maySeeSettledBills(can, payment.kind) };
    return printablePayment((t) => paymentPrintModel({ ...data, payment, ...rights }, t), t);
  }, [allRead, data, payment, can, t]);

  return { ...read, ...useRenderings(printable), notFound: id !== null && allRead && !payment, payment };
}
