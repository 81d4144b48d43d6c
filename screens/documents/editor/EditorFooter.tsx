import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { isReturn } from '@/features/shared/documents/docFamily';
import { openReturn } from '@/features/shared/documents/saleStatus';
import { Chip } from '@/ui/controls/Chip';
import { Wrap } from '@/ui/page/Wrap';
import { AmountRow } from '@/ui/text/AmountRow';
import { BillRecordSheet } from '../view/BillRecordSheet';
import { ScanProblems } from './lines/ScanProblems';
import { AddedMoneyNote } from './money/AddedMoneyNote';
import { PaidBy } from './money/PaidBy';
import { RefundDateNote } from './money/RefundDateNote';
import { SaveBar } from './SaveBar';
import { SummaryBar } from './SummaryBar';
import type { ReportSave } from './useSaveReport';

/** The total and the save buttons, which stay visible while the form scrolls. */
export function EditorFooter({ e, report }: { readonly e: DocumentEditor; readonly report: ReportSave }) {
  const t = useT();
  const { summary, linkPayment, paymentHistory, isNew, save, saveAndNew } = e;
  const saving = e.saving && !e.nextScanned;
  const { show, way, rest, toAdvance } = e.received;
  const [paymentsOf, showPayments] = useState<string | null>(null);
  return (
    <>
      {/* On a computer, codes are scanned while the form is scrolled anywhere. */}
      {e.presentation === 'tab' && <ScanProblems scans={e.scans} />}
      {(linkPayment.available || paymentHistory.available) && (
        <Wrap>
          {linkPayment.available && (
            <Chip on={e.state.billLinks.length > 0} icon="link" label={t('link_button')} onPress={linkPayment.start} />
          )}
          {paymentHistory.available && (
            <Chip
              on={false}
              icon="wallet"
              label={t('link_paymentHistory')}
              onPress={() => showPayments(paymentHistory.id)}
            />
          )}
        </Wrap>
      )}
      <BillRecordSheet
        target={paymentsOf ? { id: paymentsOf, view: 'payments' } : null}
        onClose={() => showPayments(null)}
      />
      <SaveBar {...{ isNew, saving, save, saveAndNew, report }}>
        {summary && <SummaryBar summary={summary} />}
        {/* The unpaid balance of a bill or order, or the part of a return that is neither refunded nor set off. It is
            repeated here because the section with the received amount may be scrolled out of view. */}
        {rest && (
          <AmountRow label={t(isReturn(e.state.docType) ? openReturn.label : 'sales_balanceDue')} value={rest.value} />
        )}
        {toAdvance && <AmountRow label={t('sales_backToAdvance')} value={toAdvance.value} />}
        {way && <PaidBy e={e} row={way} />}
        {!show && <AddedMoneyNote on={e.moneyDates.addedOn} record="bill" />}
        {!show && <RefundDateNote on={e.moneyDates.refundedOn} docType={e.state.docType} plainExpense={false} />}
      </SaveBar>
    </>
  );
}
