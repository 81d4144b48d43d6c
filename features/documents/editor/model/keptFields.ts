import { noLoyalty } from '@/domain/parties/loyalty';
import type { EditorSession } from './editorSession';
import type { EditorSetup } from './useEditorSetup';

/**
 * Leaves a field on that the shop has switched off since, if the document came with something in it. An edit of the notes
 * would else take goods off an old bill, and bring them back into stock.
 */
export function withKeptFields(
  setup: EditorSetup,
  { stored, baseline }: Pick<EditorSession, 'stored' | 'baseline'>,
): EditorSetup {
  if (!baseline) return setup;
  const freeQty = setup.settings.freeQty || baseline.lines.some((line) => line.freeQty !== '');
  // A copy goes to the address of its own day.
  const shipping = setup.shipping || (stored !== null && baseline.shippingAddress !== '');
  const itemWiseDiscount = setup.settings.itemWiseDiscount || baseline.lines.some((line) => line.discountEntry);
  const txnDiscount = setup.settings.txnDiscount || baseline.docDiscount !== '' || baseline.docDiscountPct !== '';
  const loyaltyOn = setup.settings.loyaltyOn || baseline.loyaltyUse;
  return {
    ...setup,
    shipping,
    // The points stay what they were worth; a programme that is off adds none.
    loyaltyRules: setup.settings.loyaltyOn ? setup.loyaltyRules : noLoyalty,
    settings: { ...setup.settings, freeQty, itemWiseDiscount, txnDiscount, loyaltyOn },
  };
}
