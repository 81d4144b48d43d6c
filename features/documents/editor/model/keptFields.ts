import type { EditorSession } from './editorSession';
import type { EditorSetup } from './useEditorSetup';

/**
 * Leaves a field on that the shop has switched off since, if the stored document has something in it. An edit of the notes
 * would else take goods off an old bill, and bring them back into stock.
 */
export function withKeptFields(
  setup: EditorSetup,
  { stored, baseline }: Pick<EditorSession, 'stored' | 'baseline'>,
): EditorSetup {
  if (!stored || !baseline) return setup;
  const freeQty = setup.settings.freeQty || baseline.lines.some((line) => line.freeQty !== '');
  const shipping = setup.shipping || baseline.shippingAddress !== '';
  // The books refuse points once they are switched off, so there must be a way to take them off the bill.
  const loyaltyOn = setup.settings.loyaltyOn || baseline.loyaltyUse;
  return { ...setup, shipping, settings: { ...setup.settings, freeQty, loyaltyOn } };
}
