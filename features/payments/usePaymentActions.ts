import { toUserError, type UserError } from '@/core/api/userError';
import { useCompanyData } from '@/core/company/companyContext';
import { useOneAtATime } from '@/core/forms/oneAtATime';
import { deletingWords, refusalMessage } from '@/core/messages/refusals';
import type { PlainMessageId } from '@/core/messages/useT';
import { linksQuery, mapLinks } from '@/data/payments/allocations';
import type { PaymentKind } from '@/data/payments/payment';
import { readQuery } from '@/data/store/readQuery';
import { settledByBill } from '@/domain/documents/settledByBill';
import { useEndQuestions } from '../shared/editing/useEndQuestions';
import { paymentPaths } from '../shared/payments/paymentPaths';
import { paymentLabels } from './paymentLabels';
import { usePaymentAccess } from './usePaymentAccess';

/** The part of a stored payment that the actions need. List rows and full records both contain it. */
export interface PaymentRef {
  readonly id: string;
  readonly number: string;
}

export type PaymentCommandResult =
  | { readonly ok: true; readonly amountMinor?: bigint }
  | { readonly ok: false; readonly message: PlainMessageId; readonly error?: UserError };

export interface PaymentActionsOptions {
  readonly kind?: PaymentKind;
  /** If absent, actions that open a page do nothing. */
  readonly navigate?: (path: string) => void;
}

export type PaymentActions = ReturnType<typeof usePaymentActions>;

const failures = { link: 'pay_linkFailed', cancel: 'pay_cancelFailed', delete: 'pay_deleteFailed' } as const;

/** Opens payments of one kind, and links, cancels or deletes stored ones. Writes run one at a time. */
export function usePaymentActions({ kind = 'in', navigate }: PaymentActionsOptions = {}) {
  const { db, finalizer } = useCompanyData();
  const access = usePaymentAccess(kind);
  const paths = paymentPaths(kind);
  const labels = paymentLabels(kind);
  const { typed, failed, setFailed, question } = useEndQuestions<PaymentRef>(() => access.canCancel);
  const { busy, run: alone } = useOneAtATime();

  async function run(command: keyof typeof failures, task: () => Promise<unknown>): Promise<PaymentCommandResult> {
    if (!(command === 'link' ? access.canLink : access.canCancel)) return { ok: false, message: 'err_noPermission' };
    const result = await alone(async (): Promise<PaymentCommandResult> => {
      setFailed(null);
      try {
        const amountMinor = await task();
        return typeof amountMinor === 'bigint' ? { ok: true, amountMinor } : { ok: true };
      } catch (error) {
        const message = refusalMessage(error, command === 'delete' ? deletingWords : {}) ?? failures[command];
        setFailed(message);
        return { ok: false, message, error: toUserError(error) };
      }
    });
    return result ?? { ok: false, message: failures[command] };
  }

  function pay({ invoiceId, partyId }: { readonly invoiceId?: string; readonly partyId?: string } = {}) {
    const [name, id] = invoiceId ? ['bill', invoiceId] : ['party', partyId];
    if (access.canCreate) navigate?.(id ? `${paths.create}?${name}=${encodeURIComponent(id)}` : paths.create);
  }

  return {
    kind,
    access,
    busy,
    failed,
    pay,
    receive: pay,
    view: ({ id }: Pick<PaymentRef, 'id'>) => navigate?.(paths.view(id)),
    print: ({ id }: Pick<PaymentRef, 'id'>) => navigate?.(paths.print(id)),
    /** Opens the preview, which has the buttons for sharing. */
    share: ({ id }: Pick<PaymentRef, 'id'>) => navigate?.(`${paths.print(id)}?run=view`),
    edit({ id }: Pick<PaymentRef, 'id'>) {
      if (access.canAmend) navigate?.(`${paths.view(id)}?edit=1`);
    },
    unlink: (paymentId: string, billId: string) =>
      run('link', async () => {
        const links = await readQuery(db, linksQuery(paymentId), mapLinks);
        const remainingLinks = links.filter(({ invoiceId }) => invoiceId !== billId);
        await finalizer.setPaymentLinks(paymentId, settledByBill(remainingLinks), { filledFrom: { links } });
      }),
    applyAdvance: (billId: string) => run('link', () => finalizer.applyAdvance(billId)),
    moveExtraToAdvance: (billId: string) => run('link', () => finalizer.moveExtraToAdvance(billId)),
    cancel: {
      ...question('cancel', ({ id }, why) => run('cancel', () => finalizer.cancelPayment(id, why))),
      ...typed,
      busy,
      notice: 'pay_cancelNotice' as const,
      done: labels.cancelled,
    },
    remove: {
      ...question('delete', ({ id }) => run('delete', () => finalizer.deletePayment(id))),
      busy,
      notice: 'pay_deleteNotice' as const,
      done: labels.deleted,
    },
  };
}
