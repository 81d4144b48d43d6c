import { useT } from '@/core/messages/useT';
import { familyLabels } from '@/features/documents/labels';
import { isTableDocType } from '@/features/documents/list/salesColumns';
import { isReturn, moneyFamilyOf } from '@/features/shared/documents/docFamily';
import { isOpenReturn, openReturn } from '@/features/shared/documents/saleStatus';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { momentText } from '@/features/shared/values/momentText';
import { Wrap } from '@/ui/page/Wrap';
import { Note } from '@/ui/text/Note';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { LockedDayNote } from '../../shared/page/LockedDayNote';
import { FigureCards, type RecordFigure, RecordTitle } from '../../shared/page/RecordHead';
import { SourceStatusText } from '../convert/SourceStatusText';
import { pointsLine } from './pointsLine';
import type { ShownBillProps } from './viewProps';

function Badges({ v, view }: ShownBillProps) {
  const t = useT();
  const { status, source } = v;
  const { icon, label } = view.paidBy;
  return (
    <Wrap>
      {status && (!source || v.cancelled) && (
        <StatusBadge tone={status.tone} icon={status.icon} label={t(status.label)} />
      )}
      {source && <SourceStatusText row={source.row} show={v.cancelled ? 'links' : 'both'} />}
      {!source && !isReturn(view.docType) && <StatusBadge tone="neutral" icon={icon} label={t(label)} />}
      {view.revision > 1 && <StatusBadge tone="info" label={t('sales_revisionN', { n: view.revision })} />}
      {v.pending && <StatusBadge tone="pending" label={t('sync_pending')} />}
      {v.locked && <StatusBadge tone="warning" icon="lock" label={t(v.lockedMessage)} />}
    </Wrap>
  );
}

function useFigures({ v: { source, status }, view }: ShownBillProps): RecordFigure[] {
  const t = useT();
  const { grandTotal } = view;
  const family = moneyFamilyOf(view.docType);
  const owed = family === 'sales' ? 'receivable' : 'payable';
  const due: RecordFigure = {
    label: t('sales_balance'),
    amount: view.balance,
    caption: view.dueDate ? t('sales_dueOn', { date: dmyDate(view.dueDate) }) : t('sales_noDueDate'),
    tone: view.balance.value === '0.00' ? 'muted' : owed,
  };
  const { label, side, amount } = view.partyBalance;
  const credited = status &&
    isOpenReturn(view.docType, status.status) && {
      label: t(openReturn.label),
      amount: view.balance,
      caption: `${view.partyLabel}: ${[t(label), side !== 'settled' && amount].filter(Boolean).join(' ')}`,
    };
  const balance = credited || due;
  const date = dmyDate(view.date);
  if (source) {
    const total = { label: t('sales_total'), amount: grandTotal, caption: t('src_onDate', { date }) };
    if (!source.advance) return [total];
    const advance: RecordFigure = { ...total, label: t('src_advanceRow'), amount: source.advance, tone: 'muted' };
    // Once an order is billed, its unpaid balance is shown on the bill only.
    return source.row.convertible ? [total, advance, balance] : [total, advance];
  }

  const total = {
    label: t(view.reverseCharge ? 'purchase_payable' : 'sales_total'),
    amount: grandTotal,
    // The page shows the date nowhere else.
    caption: [t('sales_onDate', { date }), pointsLine(view, t)].filter(Boolean).join('\n'),
  };
  if (view.paymentMode === 'cash') return [total, balance];
  const { received, payments, noPayments } = familyLabels(family);
  const caption = t(view.hasPayments ? payments : noPayments);
  return [total, { label: t(received), amount: view.received, caption, tone: 'muted' }, balance];
}

const Figures = (props: ShownBillProps) => <FigureCards figures={useFigures(props)} />;

/** The top of a document's page, with its number, party, status and amounts. */
export function BillHead(props: ShownBillProps) {
  const { v, view } = props;
  const t = useT();
  const supplierBillNo = view.docType === 'purchase' && view.supplierBillNo;
  const kind = isTableDocType(view.docType) ? t(`docType_${view.docType}`) : undefined;
  // An expense may have no number and no supplier. Its title is then "Expense", and its subtitle must not be "Cash
  // sale".
  const expense = view.docType === 'expense';
  const returnedBill = v.refInvoice;
  return (
    <>
      <RecordTitle
        kind={expense && view.number ? t('doc_expense') : kind}
        title={supplierBillNo || view.number || (expense ? t('doc_expense') : '')}
        subtitle={[view.partyLabel ?? (!expense && t('sales_cashSale')), supplierBillNo && view.number]
          .filter(Boolean)
          .join(' · ')}
      >
        <Badges {...props} />
      </RecordTitle>
      {v.showsPrices ? (
        <Figures {...props} />
      ) : (
        <Text variant="muted">{t('sales_onDate', { date: dmyDate(view.date) })}</Text>
      )}
      <LockedDayNote locked={v.lockedDay} />
      {view.cancelReason ? (
        <Note icon="ban">
          {t('sales_cancelledOn', { date: momentText(view.cancelledAt), reason: view.cancelReason })}
        </Note>
      ) : null}
      {returnedBill?.number || returnedBill?.date ? (
        <Text variant="muted">
          {`${t(view.docType === 'credit_note' ? 'print_refInvoiceNo' : 'print_refBillNo')} ${returnedBill.number || '—'}`}
          {returnedBill.date && ` · ${dmyDate(returnedBill.date)}`}
        </Text>
      ) : null}
    </>
  );
}
