import { useMemo } from 'react';
import type { ActivityLabels } from '@/core/activity/activityChanges';
import { usePermissions } from '@/core/company/permissions';
import type { PlainMessageId } from '@/core/messages/useT';
import { docPaths } from '@/core/navigation/docPaths';
import { paths } from '@/core/navigation/paths';
import type { ShellCommand, ShellModuleRuntime } from '@/core/shell/shellModel';
import type { IconName } from '@/core/theme/icons';
import { Perm } from '@/domain/company/permissions';
import type { DocType } from '@/domain/documents/documentTypes';
import { billingActivityLabels } from '../activity/billingActivityLabels';
import { billingCapabilities } from '../assistant/billingCapabilities';
import { type SaleSettings, useSaleSettings } from '../shared/documents/saleSettings';
import { useOpenNewItemTab, useOpenNewPaymentTab, useOpenNewSaleTab } from '../shared/editorTabs/appEditorTabs';

/** A module that an edition of the app can include, such as billing, with everything that the shell needs from it. */
export interface ShellModule {
  readonly id: string;
  readonly useRuntime: () => ShellModuleRuntime;
  readonly activityLabels: ActivityLabels;
}

/** Functions that open a new record in an editor tab. Each of them is null where editors open as pages. */
interface TabOpeners {
  readonly document: ReturnType<typeof useOpenNewSaleTab>;
  readonly payment: ReturnType<typeof useOpenNewPaymentTab>;
  readonly item: ReturnType<typeof useOpenNewItemTab>;
}

interface NewRecord {
  readonly id: string;
  readonly label: PlainMessageId;
  readonly icon: IconName;
  /** Absent if no permission is needed. */
  readonly perm?: Perm;
  /** If set, the record is only offered if the company uses this type of document. */
  readonly docType?: DocType;
  readonly href: string;
  readonly openTab: (openers: TabOpeners) => void;
}

const document = (docType: DocType, id: string, label: PlainMessageId, perm: Perm): NewRecord => ({
  id,
  label,
  icon: 'file-text',
  perm,
  docType,
  href: docPaths(docType).create,
  openTab: (openers) => openers.document?.(docType),
});

const newRecords: readonly NewRecord[] = [
  {
    id: 'sale.new',
    label: 'sc_newSale',
    icon: 'receipt',
    perm: Perm.salesInvoice,
    href: paths.saleNew,
    openTab: (openers) => openers.document?.('sale'),
  },
  {
    id: 'payment.new',
    label: 'sc_newPayment',
    icon: 'wallet',
    perm: Perm.paymentsIn,
    href: paths.paymentNew,
    openTab: (openers) => openers.payment?.(),
  },
  {
    id: 'purchase.new',
    label: 'sc_newPurchase',
    icon: 'shopping-cart',
    perm: Perm.purchasesCreate,
    href: paths.purchaseNew,
    openTab: (openers) => openers.document?.('purchase'),
  },
  {
    id: 'paymentOut.new',
    label: 'sc_newPaymentOut',
    icon: 'wallet',
    perm: Perm.paymentsOut,
    href: paths.paymentOutNew,
    openTab: (openers) => openers.payment?.({ kind: 'out' }),
  },
  document('sale_order', 'saleOrder.new', 'sc_newSaleOrder', Perm.salesEstimate),
  document('estimate', 'estimate.new', 'sc_newEstimate', Perm.salesEstimate),
  document('proforma', 'proforma.new', 'sc_newProforma', Perm.salesEstimate),
  document('challan', 'challan.new', 'sc_newChallan', Perm.salesEstimate),
  document('purchase_order', 'purchaseOrder.new', 'sc_newPurchaseOrder', Perm.purchasesCreate),
  document('credit_note', 'creditNote.new', 'sc_newCreditNote', Perm.salesReturn),
  document('debit_note', 'debitNote.new', 'sc_newDebitNote', Perm.purchasesReturn),
  {
    id: 'item.new',
    label: 'newItem',
    icon: 'plus',
    href: paths.itemNew,
    openTab: (openers) => openers.item?.('goods'),
  },
];

/** A new item has no shortcut of its own: the home screen and the items tab use "record.new" for it. */
const shortcutOf = (id: string) => (id === 'item.new' ? undefined : id);

function billingCommands(
  can: (permission: string) => boolean,
  documents: SaleSettings['documents'],
  openers: TabOpeners,
) {
  return newRecords
    .filter(({ perm, docType }) => (!perm || can(perm)) && (!docType || documents[docType] === true))
    .map(({ id, label, icon, href, openTab }): ShellCommand => {
      const target = openers.document ? { action: () => openTab(openers) } : { href };
      return { id, label, icon, group: 'actions', shortcut: shortcutOf(id), ...target };
    });
}

export function useBillingModule(): ShellModuleRuntime {
  const { can } = usePermissions();
  const { godowns, itemsEnabled, ...settings } = useSaleSettings();
  // `settings.documents` is a new object after any change of the settings. The commands must only be built again if its
  // content differs.
  // biome-ignore lint/correctness/useExhaustiveDependencies: compared by its content
  const documents = useMemo(() => settings.documents, [JSON.stringify(settings.documents)]);
  const document = useOpenNewSaleTab();
  const payment = useOpenNewPaymentTab();
  const item = useOpenNewItemTab();
  const commands = useMemo(
    () => billingCommands(can, documents, { document, payment, item }),
    [can, documents, document, payment, item],
  );
  return useMemo(
    () => ({
      id: billingModule.id,
      activityLabels: billingActivityLabels,
      commands,
      capabilities: billingCapabilities,
      documents,
      godowns,
      itemsEnabled,
    }),
    [commands, documents, godowns, itemsEnabled],
  );
}

export const billingModule: ShellModule = {
  id: 'billing',
  useRuntime: useBillingModule,
  activityLabels: billingActivityLabels,
};
