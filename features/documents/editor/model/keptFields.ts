import { Conversion } from '@/domain/documents/conversion';
import { noLoyalty } from '@/domain/parties/loyalty';
import type { EditorState } from '../state/editorState';
import { sameEditor } from '../state/sameEditor';
import type { EditorSession } from './editorSession';
import { issuingFirm } from './issuingFirm';
import type { EditorSetup } from './useEditorSetup';

const isOfOtherFirm = ({ firmId }: EditorState, { firmInEffect }: EditorSetup) =>
  firmId !== '' && firmInEffect !== null && firmId !== firmInEffect.id;

/** Whether the place of supply is not the one that the form fills in from the party or the firm. */
const hasOwnPlace = (form: EditorState, setup: EditorSetup) =>
  form.placeOfSupply !== '' && form.placeOfSupply !== (form.partyState || issuingFirm(form, setup).defaultPlace);

const hasTransport = ({ custom }: EditorState, { customDefs }: EditorSetup) =>
  customDefs.some(({ id, section }) => section === 'transport' && Boolean(custom[id]));

/**
 * Shows a field that the shop has switched off if the document has a value in it: one that it was opened with, or one
 * that was entered before the field was switched off. Otherwise, nobody could correct the value, and editing the notes
 * of an old bill would remove its free goods and put them back into stock.
 */
export function withKeptFields(
  setup: EditorSetup,
  { stored, baseline, state }: Pick<EditorSession, 'stored' | 'baseline' | 'state'>,
): EditorSetup {
  if (!baseline) return setup;
  const { settings } = setup;
  const { docType } = state;
  // A form with unsaved changes can still be saved after its type of document was switched off. Otherwise, the changes
  // would be lost.
  const documents = sameEditor(state, baseline) ? settings.documents : { ...settings.documents, [docType]: true };
  const has = (isFilled: (form: EditorState, setup: EditorSetup) => unknown) =>
    Boolean(isFilled(baseline, setup) || isFilled(state, setup));
  return {
    ...setup,
    multiFirm: setup.multiFirm || has(isOfOtherFirm),
    // If the company has switched shipping addresses off, only a stored document keeps its shipping address. A copy is
    // saved without one.
    shipping: setup.shipping || (stored !== null && baseline.shippingAddress !== ''),
    // If the loyalty programme is switched off, the points on the document keep their value, but no new points are
    // earned.
    loyaltyRules: settings.loyaltyOn ? setup.loyaltyRules : noLoyalty,
    settings: {
      ...settings,
      documents,
      freeQty: settings.freeQty || has(({ lines }) => lines.some(({ freeQty }) => freeQty !== '')),
      itemWiseDiscount: settings.itemWiseDiscount || has(({ lines }) => lines.some((line) => line.discountEntry)),
      txnDiscount: settings.txnDiscount || has((form) => form.docDiscount !== '' || form.docDiscountPct !== ''),
      // A new bill redeems no points once the programme is off, even if they were entered before.
      loyaltyOn: settings.loyaltyOn || baseline.loyaltyUse,
      description: settings.description || has(({ lines }) => lines.some((line) => line.itemDescription !== '')),
      // Lines that are added to a stored bill have an MRP if the bill's other lines have one.
      mrpEnabled: settings.mrpEnabled || (stored !== null && baseline.lines.some(({ mrp }) => mrp !== '')),
      reverseCharge: settings.reverseCharge || has(({ reverseCharge }) => reverseCharge),
      placeOfSupply: settings.placeOfSupply || has(hasOwnPlace),
      terms: settings.terms || has(({ termsText }) => termsText !== ''),
      // Orders and other documents to be billed always have a due date.
      dueDates: settings.dueDates || has(({ docType, dueDate }) => dueDate !== '' && !Conversion.isSource(docType)),
      ewayBill: settings.ewayBill || has(({ ewayBillNo }) => ewayBillNo !== ''),
      transport: settings.transport || has(hasTransport),
    },
  };
}
