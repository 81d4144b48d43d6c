import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { resolveCopied } from '@/data/rejections/notices';
import { Perm } from '@/domain/company/permissions';
import { customValuesToStore } from '../../../shared/customFields/customValues';
import { afterCommit } from '../../../shared/editing/afterCommit';
import type { EditorSetup } from '../model/useEditorSetup';
import { isAdvanceRow } from '../state/editorRules';
import type { EditorState } from '../state/editorState';

async function rememberPrices({ docType: side, partyId, lines }: DocumentInput, setup: EditorSetup) {
  if (side !== 'sale' && side !== 'purchase') return;
  const { settings, can } = setup;
  const { orgId, companyId, repos } = setup.company;
  const prices = lines.flatMap(({ kind, itemId, unitPrice: price, inclusive = false, unitCode = '', unitFactor }) =>
    kind === 'item' && itemId && price.gt(0) ? [{ itemId, price, inclusive, unitCode, unitFactor }] : [],
  );
  if (settings.partyWiseRate && partyId) {
    // The next pick starts in the base unit: the price of a piece must not come back as that of a box.
    const rates = prices.map((rate) => ({ ...rate, price: rate.price.times(rate.unitFactor ?? 1) }));
    await repos.partyRates.remember({ orgId, companyId, partyId, side }, rates);
  } else if (side === 'sale' && settings.updateSalePrice && can(Perm.itemsWrite)) {
    await repos.items.setSalePrices(prices);
  }
}

interface Saved {
  readonly id: string;
  readonly state: EditorState;
  readonly input: DocumentInput;
  readonly copiedId: string | null;
}

/** All that follows a stored document. Gives the names of the steps that failed. */
export function runFollowUps({ id, state, input, copiedId }: Saved, setup: EditorSetup) {
  const { db, hlc, orgId, companyId, repos } = setup.company;
  const values = customValuesToStore(state.custom, setup.customDefs);
  const paid = state.receivedRows.find((row) => !isAdvanceRow(row));
  return afterCommit({
    prices: () => rememberPrices(input, setup),
    customValues: () => repos.invoices.writeCustomValues({ orgId, companyId, invoiceId: id, values }),
    paymentType: () => paid && setup.lastPayment.remember(paid.mode, paid.bankAccountId),
    refusalNotice: () => copiedId && resolveCopied(db, copiedId, hlc),
  });
}
