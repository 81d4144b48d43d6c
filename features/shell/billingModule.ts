import { useMemo } from 'react';
import { usePermissions } from '@/core/company/permissions';
import type { IconName } from '@/core/icons';
import type { PlainMessageId } from '@/core/messages/useT';
import { docPaths } from '@/core/navigation/docPaths';
import { paths } from '@/core/navigation/paths';
import type { ShellCommand, ShellModuleRuntime } from '@/core/shell/shellModel';
import type { DocType } from '@/domain/documentTypes';
import { Perm } from '@/domain/permissions';
import { type SaleSettings, useSaleSettings } from '../shared/saleSettings';

/** A part of the business that a product can turn on, as the shell meets it. */
export interface ShellModule {
  readonly id: string;
  readonly useRuntime: () => ShellModuleRuntime;
}

interface NewRecord {
  /** Also the id of its shortcut. */
  readonly id: string;
  readonly label: PlainMessageId;
  readonly icon: IconName;
  readonly perm: Perm;
  readonly href: string;
  /** Offered only while the company uses documents of this type. */
  readonly docType?: DocType;
}

const document = (docType: DocType, id: string, label: PlainMessageId, perm: Perm): NewRecord => {
  return { id, label, icon: 'file-text', perm, href: docPaths(docType).create, docType };
};

const newRecords: readonly NewRecord[] = [
  { id: 'sale.new', label: 'sc_newSale', icon: 'receipt', perm: Perm.salesInvoice, href: paths.saleNew },
  { id: 'payment.new', label: 'sc_newPayment', icon: 'wallet', perm: Perm.paymentsIn, href: paths.paymentNew },
  {
    id: 'purchase.new',
    label: 'sc_newPurchase',
    icon: 'shopping-cart',
    perm: Perm.purchasesCreate,
    href: paths.purchaseNew,
  },
  {
    id: 'paymentOut.new',
    label: 'sc_newPaymentOut',
    icon: 'wallet',
    perm: Perm.paymentsOut,
    href: paths.paymentOutNew,
  },
  document('sale_order', 'saleOrder.new', 'sc_newSaleOrder', Perm.salesEstimate),
  document('estimate', 'estimate.new', 'sc_newEstimate', Perm.salesEstimate),
  document('proforma', 'proforma.new', 'sc_newProforma', Perm.salesEstimate),
  document('challan', 'challan.new', 'sc_newChallan', Perm.salesEstimate),
  document('purchase_order', 'purchaseOrder.new', 'sc_newPurchaseOrder', Perm.purchasesCreate),
  document('credit_note', 'creditNote.new', 'sc_newCreditNote', Perm.salesReturn),
  document('debit_note', 'debitNote.new', 'sc_newDebitNote', Perm.purchasesReturn),
];

function billingCommands(can: (permission: string) => boolean, documents: SaleSettings['documents']) {
  const offered = newRecords.filter(({ perm, docType }) => can(perm) && (!docType || documents[docType] === true));
  return [
    ...offered.map(({ id, label, icon, href }): ShellCommand => {
      return { id, label, icon, group: 'actions', shortcut: id, href };
    }),
    { id: 'item.new', label: 'newItem', icon: 'plus', group: 'actions', href: paths.itemNew } as const,
  ];
}

export function useBillingModule(): ShellModuleRuntime {
  const { can } = usePermissions();
  const { documents, godowns, itemsEnabled } = useSaleSettings();
  const commands = useMemo(() => billingCommands(can, documents), [can, documents]);
  return useMemo(
    () => ({ id: billingModule.id, commands, documents, godowns, itemsEnabled }),
    [commands, documents, godowns, itemsEnabled],
  );
}

export const billingModule: ShellModule = { id: 'billing', useRuntime: useBillingModule };
