import { useCan } from '@/core/company/permissions';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import type { MessageId } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import { mapPaymentOrNull, paymentQuery } from '@/data/payments/payment';
import { Perm } from '@/domain/company/permissions';
import { usePaymentAccess } from '../../payments/usePaymentAccess';
import { moneyFamilyOf } from '../../shared/documents/docFamily';
import type { DocRowTarget } from '../../shared/documents/docRowTarget';
import { useLockedDay } from '../../shared/editing/lockedDay';
import { familyLabels } from '../labels';
import { storedViewPath } from './storedPaths';
import { type SaleViewModel, useSaleView } from './useSaleView';

const entries = {
  view: { label: 'ptx_menuViewEdit', icon: 'edit' },
  receive: { label: 'sales_receivePayment', icon: 'wallet' },
  convertReturn: { label: 'ret_convertToReturn', icon: 'undo' },
  previewChallan: { label: 'ptx_menuPreviewChallan', icon: 'truck' },
  cancel: { label: 'ptx_menuCancel', icon: 'ban' },
  delete: { label: 'ptx_menuDelete', icon: 'trash', tone: 'danger' },
  duplicate: { label: 'ptx_menuDuplicate', icon: 'copy' },
  openPdf: { label: 'ptx_menuOpenPdf', icon: 'file-text' },
  preview: { label: 'ptx_menuPreview', icon: 'eye' },
  print: { label: 'ptx_menuPrint', icon: 'printer' },
  history: { label: 'ptx_menuHistory', icon: 'history' },
} as const;

export type DocRowAction = keyof typeof entries;

export interface DocRowMenuItem {
  readonly action: DocRowAction;
  /** Some labels have a placeholder for the type of document. */
  readonly label: MessageId;
  readonly icon: IconName;
  readonly tone?: 'danger';
}

const itemsOf = (actions: readonly (DocRowAction | false)[]): DocRowMenuItem[] =>
  actions.flatMap((action) => (action ? { action, ...entries[action] } : []));

const paymentItems = (deletes: boolean, prints: boolean) =>
  itemsOf(['view', deletes && 'delete', prints && 'openPdf', prints && 'preview', prints && 'print', 'history']);

function documentItems({ view, can }: SaleViewModel): DocRowMenuItem[] {
  if (!view) return [];
  const { pay } = familyLabels(moneyFamilyOf(view.docType));
  return itemsOf([
    'view',
    can.receivePayment && 'receive',
    can.convertToReturn && 'convertReturn',
    can.print && view.docType === 'sale' && 'previewChallan',
    can.cancel && 'cancel',
    can.delete && 'delete',
    can.copy && 'duplicate',
    can.print && 'openPdf',
    can.print && 'preview',
    can.print && 'print',
    'history',
  ]).map((item) => (item.action === 'receive' ? { ...item, label: pay } : item));
}

/** The menu of a document or payment that is listed on the page of an item or a party. */
export function useDocRowMenu(target: DocRowTarget, { navigate }: { readonly navigate: (path: string) => void }) {
  const ofPayment = target.source === 'payment';
  const v = useSaleView(ofPayment ? null : target.id, { navigate });
  const storedPayment = useRecordQuery(ofPayment ? paymentQuery(target.id) : null, mapPaymentOrNull);
  const payment = storedPayment.data;
  const { canCancel } = usePaymentAccess(target.docType === 'payment_out' ? 'out' : 'in');
  const lockedPayment = useLockedDay()(payment?.status === 'cancelled' ? null : payment?.payDate);
  const prints = useCan(Perm.print);
  const { view, actions } = v;
  const { isLoading, error, retry } = ofPayment ? storedPayment : v;
  return {
    ready: ofPayment ? !error : view !== null,
    isLoading,
    error,
    retry,
    /**
     * The message that the record is in a locked period, so that it can be neither changed nor deleted. Null if it is
     * not, or if the record is cancelled.
     */
    locked: ofPayment ? lockedPayment : v.lockedDay,
    endRefusal: v.endRefusal,
    items: ofPayment
      ? paymentItems(canCancel && !lockedPayment && payment?.status !== 'cancelled', prints)
      : documentItems(v),
    /**
     * Returns false for an action that the caller has to run itself: the caller owns the sheets, which stay open after
     * this menu is closed.
     */
    run(action: DocRowAction): boolean {
      if (action === 'view' && view && v.can.edit) actions.edit(view);
      else if (action === 'view') navigate(storedViewPath(target.docType, target.id));
      else if (action === 'duplicate' && view) actions.copy(view);
      else if (action === 'receive') v.payments.receive();
      else if (action === 'convertReturn') v.convertToReturn();
      else return false;
      return true;
    },
  };
}
