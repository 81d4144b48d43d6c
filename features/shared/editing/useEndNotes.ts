import { usePermissions } from '@/core/company/permissions';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import { endEffectsQuery, mapEndEffects } from '@/data/ledger/endEffects';
import { maySeePrices } from '../documents/docFamily';
import { useSaleSettings } from '../documents/saleSettings';
import { endNotes } from './endNotes';

export type EndNotesRead = ReturnType<typeof useEndNotes>;

/**
 * The notes of the question before the record `id` is cancelled or deleted, e.g. which money leaves the cash box. While
 * the question is closed, `id` is null, and nothing is read.
 */
export function useEndNotes(id: string | null) {
  const t = useT();
  const { can } = usePermissions();
  const { documents } = useSaleSettings();
  const { data: effects, ...read } = useRecordQuery(id ? endEffectsQuery(id) : null, mapEndEffects);
  const notes = effects ? endNotes(effects, t, { hidesAmounts: !maySeePrices(can, effects.kind), documents }) : [];
  return { ...read, notes };
}
