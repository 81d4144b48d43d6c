/*
 * Picks the loader for the kind of record and then moves the requested figure to the top of the
 * card. Choices and messages pass through unchanged, as they have no figures to reorder.
 */
import type { RecordTarget } from '../recordPlan';
import { loadCashBankCard } from './cashBankCard';
import { loadDocumentCard } from './documentCard';
import { promoteAsk } from './figures';
import { loadItemCard } from './itemCard';
import { loadDuesCard, loadLoyaltyCard, loadPartyCard } from './partyCards';
import { type RecordLoadContext, type RecordLoadResult, recordGone } from './recordCard';

function loadByKind(context: RecordLoadContext, target: RecordTarget, chosenDocId: string | null) {
  const { kind, ask } = target;
  const id = target.name?.id ?? null;
  if (kind === 'document') return loadDocumentCard(context, target, chosenDocId);
  if (kind === 'cash_bank') return loadCashBankCard(context, id, ask);
  // From here on each kind needs an id, and without one control falls through to the "gone"
  // message. Documents and cash or bank come earlier because they can be loaded without a named
  // record.
  if (id && kind === 'item') return loadItemCard(context, id);
  if (id && kind === 'party') return loadPartyCard(context, id, ask);
  if (id && kind === 'dues') return loadDuesCard(context, id, ask);
  if (id && kind === 'loyalty') return loadLoyaltyCard(context, id);
  return recordGone(context.t);
}

/** Loads the card of any record, with the requested figure first. Never throws: a failed read results in a message. */
export async function loadRecordCard(
  context: RecordLoadContext,
  target: RecordTarget,
  chosenDocId: string | null = null,
): Promise<RecordLoadResult> {
  const { t, costView } = context;
  try {
    // The await has to stay inside the try, or a rejected query would get past the catch.
    const result = await loadByKind(context, target, chosenDocId);
    return result.status === 'card' ? { ...result, card: promoteAsk(result.card, target.ask, t, costView) } : result;
  } catch {
    return { status: 'none', message: t('record_failed') };
  }
}
