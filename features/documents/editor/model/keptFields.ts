import { noLoyalty } from '@/domain/parties/loyalty';
import type { EditorSession } from './editorSession';
import type { EditorSetup } from './useEditorSetup';

/**
 * Shows a field that the shop has switched off if the document was opened with a value in it. Otherwise, editing the
 * notes of an old bill would remove its free goods and put them back into stock.
 */
export function withKeptFields(
  setup: EditorSetup,
  { stored, baseline }: Pick<EditorSession, 'stored' | 'baseline'>,
): EditorSetup {
  if (!baseline) return setup;
  const freeQty = setup.settings.freeQty || baseline.lines.some((line) => line.freeQty !== '');
  // If the company has switched shipping addresses off, only a stored document keeps its shipping address. A copy is
  // saved without one.
  const shipping = setup.shipping || (stored !== null && baseline.shippingAddress !== '');
  const itemWiseDiscount = setup.settings.itemWiseDiscount || baseline.lines.some((line) => line.discountEntry);
  const txnDiscount = setup.settings.txnDiscount || baseline.docDiscount !== '' || baseline.docDiscountPct !== '';
  const loyaltyOn = setup.settings.loyaltyOn || baseline.loyaltyUse;
  return {
    ...setup,
    shipping,
    // If the loyalty programme is switched off, the points on the document keep their value, but no new points are
    // earned.
    loyaltyRules: setup.settings.loyaltyOn ? setup.loyaltyRules : noLoyalty,
    settings: { ...setup.settings, freeQty, itemWiseDiscount, txnDiscount, loyaltyOn },
  };
}
