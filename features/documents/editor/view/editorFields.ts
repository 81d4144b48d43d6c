import type { PermissionTest } from '@/core/navigation/destinationRules';
import { Perm } from '@/domain/company/permissions';
import { Conversion } from '@/domain/documents/conversion';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { Gst } from '@/domain/gst/gst';
import { isReturn, pricedAtCost } from '../../../shared/documents/docFamily';
import type { SaleSettings } from '../../../shared/documents/saleSettings';
import { needsParty, purchaseTaxFree, takesPoints } from '../state/editorRules';
import type { EditorState } from '../state/editorState';

export interface FieldFacts {
  readonly settings: SaleSettings;
  readonly can: PermissionTest;
  /** GST registration of the document's firm. */
  readonly registration: string;
  readonly branches: readonly unknown[];
  readonly customDefs: readonly { readonly section: string }[];
  /** Whether the document was made from another one, e.g. from an order. */
  readonly converted: boolean;
}

export type EditorFields = ReturnType<typeof billFields>;

function billFields(state: EditorState, { settings, can, registration, branches, customDefs, converted }: FieldFacts) {
  const { docType } = state;
  const spec = DocTypeSpecs.of(docType);
  const supplierSide = Gst.supplierIssued(docType);
  const taxFree = settings.gst && purchaseTaxFree(state, registration);
  const ofSupplier = state.supplierGstType === 'composition';
  const gst = settings.gst && (supplierSide ? !taxFree : registration !== 'unregistered');
  const source = Conversion.isSource(docType);
  const sold = docType === 'sale' || docType === 'sale_order';
  const ordered = state.poNumber !== '';
  return {
    cashToggle: spec.cashToggle,
    partyRequired: needsParty(state, spec),
    // Only a document without a party has a field for the name. Otherwise, the party's own name is printed.
    billingName: !state.partyId && (settings.billingName || state.paymentMode === 'cash'),
    phone: true,
    time: settings.time,
    dueDate: spec.dueDate && (source || settings.dueDates),
    paymentTerms: !source && spec.dueDate && settings.dueDates && settings.paymentTerms.length > 0,
    po: docType === 'purchase' ? converted || ordered : sold && (settings.poDetails || ordered),
    ewayBill: settings.ewayBill && !source,
    placeOfSupply: gst && settings.placeOfSupply,
    gst,
    hsn: gst && settings.hsn,
    cess: gst && settings.cess,
    // The supplier decides which tax a purchase has, so it can always be changed.
    itemWiseTax: gst && (settings.itemWiseTax || !settings.itemsEnabled || pricedAtCost(docType)),
    discount: settings.itemWiseDiscount,
    freeQty: settings.freeQty,
    count: settings.countColumn,
    profit: settings.showProfit,
    mrp: settings.columns.includes('mrp'),
    category: settings.colCategory,
    itemCode: settings.colItemCode,
    discOnMrp: settings.colDiscOnMrp && settings.mrpEnabled,
    terms: settings.terms,
    transport: settings.transport && customDefs.some(({ section }) => section === 'transport'),
    customFields: customDefs.some(({ section }) => section !== 'transport'),
    docDiscount: settings.txnDiscount,
    charges: settings.additionalCharges,
    // A return offers no new charge, since it only gives back what was charged before.
    newCharge: can(Perm.settingsManage) && !isReturn(docType),
    roundOff: true,
    loyalty: settings.loyaltyOn && takesPoints(state),
    godown: settings.godowns && branches.length > 1,
    stock: settings.stock,
    wholesale: settings.wholesale && state.wholesaleOn,
    barcode: settings.barcode,
    refInvoice: spec.refInvoice,
    supplierBill: docType === 'purchase',
    reverseCharge: supplierSide && gst && settings.reverseCharge,
    itc: (supplierSide || (docType === 'expense' && state.expenseGst)) && gst && Gst.itcClaimable(registration),
    taxFree: taxFree && ofSupplier,
    /**
     * Whether GST is left out only because the firm itself is in the composition scheme. The firm claims no GST, even
     * if its supplier charges it.
     */
    ownScheme: taxFree && !ofSupplier,
    description: settings.description,
    itemsEnabled: settings.itemsEnabled,
    directBarcodeScan: settings.directBarcodeScan,
  };
}

/** Tells which fields, columns and sections the form shows. */
export function editorFields(state: EditorState, facts: FieldFacts): EditorFields {
  const fields = billFields(state, facts);
  if (state.docType !== 'expense') return fields;
  const { gst, itc, godown } = fields;
  const { expenseGst } = state;
  const dueDate = expenseGst && facts.settings.dueDates;
  return {
    ...(Object.fromEntries(Object.keys(fields).map((name) => [name, false])) as EditorFields),
    partyRequired: expenseGst,
    time: true,
    dueDate,
    paymentTerms: dueDate && facts.settings.paymentTerms.length > 0,
    po: expenseGst,
    placeOfSupply: expenseGst && gst,
    gst,
    itemWiseTax: gst,
    discount: expenseGst,
    roundOff: true,
    godown,
    itc,
    description: true,
    itemsEnabled: true,
  };
}
