import { stateName } from '@/core/messages/gstNames';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { docTypeLabels } from '@/features/documents/labels';
import { docFamilyOf } from '@/features/shared/documents/docFamily';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { Fact } from '@/ui/text/Fact';
import { RecordCard } from './RecordCard';
import type { ShownBillProps } from './viewProps';

/** A card with the details of a document, e.g. its party, place of supply and notes. */
export function BillFacts({ view }: Pick<ShownBillProps, 'view'>) {
  const t = useT();
  const { docType, placeOfSupply: place, poNumber, poDate } = view;
  const purchase = docType === 'purchase';
  const labels = docTypeLabels(docType, docFamilyOf(docType));
  const state = stateName(place, t);
  const ifAny = (label: PlainMessageId, value: string | null | false) =>
    value ? <Fact label={t(label)} value={value} /> : null;
  return (
    <RecordCard title={t('parties_details')}>
      {ifAny('exp_category', view.category)}
      <Fact label={t(labels.party)} value={view.partyLabel ?? (docType === 'expense' ? '' : t('sales_cashSale'))} />
      <Fact label={t('parties_phone')} value={view.phone} />
      {ifAny('parties_gstin', view.gstin)}
      {ifAny('purchase_billNo', purchase && view.supplierBillNo)}
      {ifAny('purchase_billDate', purchase && view.supplierBillDate && dmyDate(view.supplierBillDate))}
      {ifAny('purchase_ourNumber', purchase && view.number)}
      <Fact label={t(labels.place)} value={state ? `${state} (${place})` : place} />
      {ifAny('purchase_reverseCharge', view.reverseCharge && t('print_yes'))}
      {ifAny('sales_time', view.time)}
      {ifAny('sales_poNumber', poNumber && (poDate ? `${poNumber} · ${dmyDate(poDate)}` : poNumber))}
      {ifAny('sales_ewayBill', view.ewayBillNo)}
      {ifAny('sales_from', view.sourceLabel)}
      {ifAny('sales_paymentTerm', view.paymentTerm)}
      {ifAny('sales_notes', view.notes)}
      {ifAny('sales_terms', view.termsText)}
    </RecordCard>
  );
}
