import { useT } from '@/core/messages/useT';
import { useRecordHistory } from '@/features/activity/billingActivity';
import { familyLabels } from '@/features/documents/labels';
import { useSaleView } from '@/features/documents/view/useSaleView';
import { docFamilyOf } from '@/features/shared/documents/docFamily';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Sheet } from '@/ui/sheets/Sheet';
import { AmountRow } from '@/ui/text/AmountRow';
import { Text } from '@/ui/text/Text';
import { BillHistory } from './BillHistory';
import { BillMissing } from './BillMissing';
import { BillLinkFixes, BillPaymentsCard } from './BillPayments';
import type { ShownBillProps } from './viewProps';

export interface BillRecordTarget {
  readonly id: string;
  readonly view: 'payments' | 'history';
}

export interface BillRecordSheetProps {
  /** Null keeps the sheet closed. */
  readonly target: BillRecordTarget | null;
  readonly onClose: () => void;
  /** Called before another screen opens, to close the sheets below this one. */
  readonly onLeave?: () => void;
}

function Payments({ v, view }: ShownBillProps) {
  const t = useT();
  return (
    <>
      <AmountRow label={t('exp_total')} value={view.grandTotal.value} />
      <AmountRow label={t(familyLabels(docFamilyOf(view.docType)).received)} value={view.received.value} />
      <AmountRow label={t('exp_balance')} value={view.balance.value} />
      <BillLinkFixes v={v} />
      <BillPaymentsCard v={v} />
      {!view.hasPayments && view.received.value === '0.00' && <Text variant="muted">{t('exp_noPayments')}</Text>}
    </>
  );
}

function History({ v, view }: ShownBillProps) {
  const t = useT();
  const { offline } = useRecordHistory(view.id);
  return (
    <>
      <BillHistory v={v} />
      {offline && <Text variant="muted">{t('xfer_historyOnline')}</Text>}
    </>
  );
}

function OpenSheet({ target, onClose, onLeave }: BillRecordSheetProps & { readonly target: BillRecordTarget }) {
  const t = useT();
  const push = useNavigate();
  const v = useSaleView(target.id, {
    navigate(path) {
      onClose();
      onLeave?.();
      push(path);
    },
  });
  const history = target.view === 'history';
  const Body = history ? History : Payments;
  return (
    <Sheet open snackbar title={t(history ? 'exp_viewHistory' : 'exp_paymentHistory')} onClose={onClose}>
      {v.view ? <Body v={v} view={v.view} /> : <BillMissing id={target.id} read={v} />}
    </Sheet>
  );
}

/** Shows the payments or the history of a bill in a sheet, for lists that show the bill only as a row. */
export function BillRecordSheet({ target, ...sheet }: BillRecordSheetProps) {
  return target && <OpenSheet target={target} {...sheet} />;
}
