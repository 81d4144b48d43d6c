import type { PaymentInput } from '@/data/finalizer/payments/paymentInput';
import type { SplitRow } from '@/data/finalizer/records';
import type { AllocationRow } from '@/domain/documents/allocation';
import type { PaidRow } from '../../documents/editor/state/paidRow';
import { countedMinor } from './paymentAmounts';
import { bankOfMode, type PaymentEditorState } from './paymentState';

const splitRow = ({ id, mode, amount, bankAccountId, reference, chequeDate }: Omit<PaidRow, 'key'>) => ({
  ...(id && { id }),
  mode,
  amountMinor: countedMinor(amount),
  bankAccountId: bankOfMode(mode, bankAccountId),
  reference: reference.trim(),
  ...(mode === 'cheque' && chequeDate && { chequeDate }),
});

function moneyOf(state: PaymentEditorState) {
  const head = splitRow({ ...state, id: state.headRowId });
  // A cheque with a date or an id must be stored as a row: only rows have a cheque date, and a deposit refers to the
  // row's id.
  const keepsRow = head.mode === 'cheque' && Boolean(head.id || head.chequeDate);
  const single = state.moreRows.length === 0 && !keepsRow;
  const paid = single ? [head] : [head, ...state.moreRows.map(splitRow)].filter((row) => row.amountMinor > 0n);
  const [first] = paid;
  const split = !single && (paid.length > 1 || Boolean(first?.id || first?.chequeDate));
  return {
    mode: first?.mode ?? state.mode,
    bankAccountId: first?.bankAccountId ?? null,
    reference: first?.reference ?? '',
    amountMinor: paid.reduce((sum, row) => sum + row.amountMinor, 0n),
    rows: split ? (paid satisfies SplitRow[]) : null,
  };
}

export const paymentLinksInput = ({ links }: Pick<PaymentEditorState, 'links'>): AllocationRow[] =>
  [...links]
    .map(([invoiceId, text]) => ({ invoiceId, amountMinor: countedMinor(text) }))
    .filter(({ amountMinor }) => amountMinor > 0n);

export function toPaymentInput(
  state: PaymentEditorState,
  { orgId, companyId }: Pick<PaymentInput, 'orgId' | 'companyId'>,
): PaymentInput {
  return {
    kind: state.kind,
    orgId,
    companyId,
    branchId: state.branchId,
    firmId: state.firmId,
    partyId: state.partyId ?? '',
    payDate: state.payDate,
    notes: state.notes.trim(),
    discountMinor: countedMinor(state.discount),
    links: paymentLinksInput(state),
    ...moneyOf(state),
  };
}
