/*
 * Holds the questions asked before a payment is cancelled or deleted. The state of each question,
 * such as its target and whether it is open, belongs to `usePaymentActions`; the sheets show that
 * state and run the action when confirmed. The question about deleting is shared by the payment's
 * own page, which passes its actions in, and by lists of transactions, where the sheet makes its
 * own actions and opens itself.
 */
import { useEffect, useState } from 'react';
import { type T, useT } from '@/core/messages/useT';
import { paymentLabels } from '@/features/payments/paymentLabels';
import { type PaymentActions, type PaymentRef, usePaymentActions } from '@/features/payments/usePaymentActions';
import { useEnding } from '@/features/shared/editing/useEnding';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { CancelSheet } from '../../documents/view/CancelSheet';
import { EndNotes } from '../../shared/page/EndNotes';

interface DeleteQuestionProps extends Pick<PaymentActions, 'remove' | 'kind'> {
  /**
   * Left out where the owner notices by itself that the question has closed, as
   * `PaymentDeleteSheet` does.
   */
  readonly onDeleted?: () => void;
}

/**
 * The type of payment and its number, for the titles. The sheets are rendered even while no
 * payment is chosen, so a null target gives an empty text.
 */
const nameOf = (kind: PaymentActions['kind'], target: PaymentRef | null, t: T) =>
  target ? `${t(kind === 'out' ? 'docType_payment_out' : 'docType_payment_in')} ${target.number}` : '';

function DeleteQuestion({ remove, kind, onDeleted }: DeleteQuestionProps) {
  const t = useT();
  const submit = useEnding(remove, remove.done, onDeleted);
  // The sheet waits until the effects of deleting are loaded, so the user never confirms before
  // the notes about them can be shown.
  return (
    <ConfirmSheet
      open={remove.open && !remove.effects.isLoading}
      title={t('pay_deleteTitle', { number: nameOf(kind, remove.target, t) })}
      body={t(remove.notice)}
      confirmLabel={t('delete')}
      danger
      busy={remove.busy}
      onConfirm={() => void submit()}
      onClose={remove.close}
    >
      <EndNotes effects={remove.effects} />
    </ConfirmSheet>
  );
}

export interface PaymentActionSheetsProps {
  /**
   * Asks for no more than the actions, so the full view model of a payment fits as well.
   */
  readonly v: { readonly actions: PaymentActions };
  readonly onDeleted: () => void;
}

/** Asks before a payment is cancelled or deleted. */
export function PaymentActionSheets({ v, onDeleted }: PaymentActionSheetsProps) {
  const t = useT();
  const { cancel, remove, kind } = v.actions;
  // Unlike deleting, this passes no callback for afterwards: a cancelled payment still exists, so
  // its page can stay open.
  const submit = useEnding(cancel, cancel.done);
  return (
    <>
      <CancelSheet
        cancel={cancel}
        title={t('pay_cancelTitle', { number: nameOf(kind, cancel.target, t) })}
        help="pay_cancelReasonHelp"
        confirmLabel={t(paymentLabels(kind).cancel)}
        onConfirm={() => void submit()}
      />
      <DeleteQuestion remove={remove} kind={kind} onDeleted={onDeleted} />
    </>
  );
}

export interface PaymentDeleteSheetProps {
  /** `kind` is "payment_in" or "payment_out". */
  readonly target: PaymentRef & { readonly kind: string };
  readonly onClose: () => void;
}

/**
 * Asks before a payment is deleted from a list of transactions, e.g. of a party or a bank account. Opens the question
 * when mounted, and calls `onClose` once it is answered.
 */
export function PaymentDeleteSheet({ target, onClose }: PaymentDeleteSheetProps) {
  // Anything other than "payment_out" counts as a received payment.
  const { remove, kind } = usePaymentActions({ kind: target.kind === 'payment_out' ? 'out' : 'in' });
  // Tells "not opened yet" from "closed again". `remove.open` is false in both cases, so without
  // this flag the first run of the effect would call `onClose` at once.
  const [started, setStarted] = useState(false);
  useEffect(() => {
    // The first run opens the question and sets the flag. Later runs only watch: while the
    // question is open they do nothing, and once it has closed, whether confirmed or dismissed,
    // they call `onClose`.
    if (!started) remove.openFor(target);
    else if (!remove.open) onClose();
    setStarted(true);
  }, [started, remove, target, onClose]);
  return <DeleteQuestion remove={remove} kind={kind} />;
}
