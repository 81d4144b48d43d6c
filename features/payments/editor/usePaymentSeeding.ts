import { useEffect, useMemo, useRef } from 'react';
import { watchClock } from '@/core/calendar/clock';
import { useCompanyData } from '@/core/company/companyContext';
import { useFirms } from '@/core/company/firms';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { linksQuery, mapLinks, mapOpenBills } from '@/data/payments/allocations';
import { mapPartyAccount, partyAccountQuery } from '@/data/payments/partyAccount';
import { mapPaymentOrNull, paymentQuery } from '@/data/payments/payment';
import { DocTypeSets, moneyWay } from '@/domain/documents/docTypeSets';
import { standingOf } from '@/domain/payments/partyAccount';
import { partyNameOf, paymentForm } from './paymentForm';
import {
  fillPayment,
  followBills,
  followDay,
  type OpenPayment,
  type PaymentSession,
  paymentBillsQuery,
  seedPayment,
  settlePresetBill,
} from './paymentSession';
import { bankOfMode, type PaymentEditorTarget } from './paymentState';

/**
 * Reads a stored payment into its form, once: later changes by another device must not overwrite what the user types.
 */
export function usePaymentLoading(editor: OpenPayment, id: string | null, loaded: boolean) {
  const { db } = useCompanyData();
  const payment = useRecordQuery(id ? paymentQuery(id) : null, mapPaymentOrNull);
  const links = useRecordQuery(id && !loaded ? linksQuery(id) : null, mapLinks);
  const read = allReads(payment, links);
  const storedPayment = loaded || read.isLoading || read.error ? null : payment.data;

  useEffect(() => {
    if (!storedPayment) return;
    let isCurrent = true;
    void paymentForm(db, storedPayment, links.data).then((state) => isCurrent && fillPayment(editor, state));
    return () => {
      isCurrent = false;
    };
  }, [storedPayment, links.data, db, editor]);

  return {
    read,
    notFound: id !== null && !payment.isLoading && !payment.error && !payment.data,
    storedDate: payment.data?.payDate ?? null,
    notEditable: payment.data !== null && payment.data.status !== 'finalized',
  };
}

/**
 * Fills in the defaults of a new payment as they are loaded. If the payment was opened for a bill that no longer
 * exists, it starts without a bill.
 */
export function usePaymentSeeding(
  editor: OpenPayment,
  target: PaymentEditorTarget,
  { state, preset }: PaymentSession,
  defaults: { readonly branchId?: string; readonly bankAccountId: string | null },
) {
  const { db } = useCompanyData();
  const { firms, inEffect } = useFirms();
  const read = useRecordQuery(
    preset.invoiceId ? InvoiceRepository.invoiceQuery(preset.invoiceId) : null,
    InvoiceRepository.mapInvoiceOrNull,
  );
  const bill = read.data;
  const fromBill = bill !== null || read.isLoading || Boolean(read.error);
  const unsaved = editor.isNew && state.paymentId === null;

  // A payment that was opened for a party begins in the firm that has the party's open bills, if only one has any. The
  // form reads the same account anyway, see `usePaymentBills`.
  const account = useRecordQuery(
    unsaved && !fromBill && preset.partyId && firms.length > 1
      ? partyAccountQuery(state.partyId ?? preset.partyId)
      : null,
    mapPartyAccount,
  );
  const [owing, otherOwing] = account.data.firms.filter((firm) => firm[state.kind].billsMinor > 0n);
  const firmOfBills = otherOwing ? undefined : owing?.firmId;
  const usualFirmId = account.isLoading ? undefined : inEffect && (firmOfBills ?? inEffect.id);

  const branchId = unsaved && !state.branchId && defaults.branchId;
  const firmId = unsaved && !state.firmId && (fromBill ? bill?.firmId : usualFirmId);
  const paysOut = bill && DocTypeSets.payable.has(bill.docType) && moneyWay(bill.docType) === 'out';
  const becomesPaymentOut = unsaved && !target.kind && paysOut && state.kind !== 'out';
  const bankId = unsaved && !state.bankAccountId && bankOfMode(state.mode, defaults.bankAccountId);
  useEffect(() => {
    if (branchId) seedPayment(editor, { type: 'set', field: 'branchId', value: branchId });
    if (firmId) seedPayment(editor, { type: 'setFirm', firmId });
    if (firmId && firmOfBills) editor.store.setState(({ preset }) => ({ preset: { ...preset, firmId } }));
    if (becomesPaymentOut) seedPayment(editor, { type: 'setKind', kind: 'out' });
    if (bankId) seedPayment(editor, { type: 'setBankAccount', id: bankId });
  }, [editor, branchId, firmId, firmOfBills, becomesPaymentOut, bankId]);
  useEffect(() => watchClock(() => followDay(editor)), [editor]);

  const partyId = preset.partyId ?? bill?.partyId ?? null;
  useEffect(() => {
    if (!partyId) return;
    let isCurrent = true;
    void partyNameOf(db, partyId).then((name) => {
      if (!isCurrent || editor.store.getState().state.partyId) return;
      seedPayment(editor, { type: 'setParty', party: { id: partyId, name } });
      editor.store.setState(({ revision }) => ({ revision: revision + 1 }));
    });
    return () => {
      isCurrent = false;
    };
  }, [editor, db, partyId]);

  /** `pending`: the kind of payment is not known yet. */
  return { read, fromBill, pending: read.isLoading || becomesPaymentOut };
}

/**
 * The open bills that the payment can settle. Updates the automatic links when the bills change, and settles the bill
 * that the editor was opened for.
 */
export function usePaymentBills(editor: OpenPayment, { state, preset }: PaymentSession) {
  const { companyId } = useCompanyData();
  const read = useRecordQuery(paymentBillsQuery(companyId, state), mapOpenBills);
  const bills = read.isLoading || read.error ? null : read.data;
  const settledIn = useRef<OpenPayment | null>(null);
  const { invoiceId } = preset;
  const { partyId, paymentId, kind } = state;
  const account = useRecordQuery(partyId ? partyAccountQuery(partyId, paymentId) : null, mapPartyAccount);
  const known = !account.isLoading && !account.error;
  const standing = useMemo(() => standingOf(account.data, kind), [account.data, kind]);

  useEffect(() => {
    if (!bills) return;
    if (known && invoiceId && settledIn.current !== editor && bills.some((bill) => bill.invoiceId === invoiceId)) {
      settledIn.current = editor;
      settlePresetBill(editor, invoiceId, bills, standing.owedMinor);
    }
    followBills(editor, bills);
  }, [editor, bills, invoiceId, known, standing]);

  return { bills, read, account, standing };
}
