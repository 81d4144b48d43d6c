import { isoDate } from '@/core/calendar/calendar';
import type { PlainMessageId } from '@/core/messages/useT';
import type { AiAlias } from '@/data/assistant/aiRepository';
import { dmyDate } from '../../shared/values/dmyDate';

const kindLabels = new Map<string, PlainMessageId>([
  ['item', 'aiSettings_kind_item'],
  ['party', 'aiSettings_kind_party'],
  ['unit', 'aiSettings_kind_unit'],
  ['godown', 'aiSettings_kind_godown'],
  ['user', 'aiSettings_kind_user'],
  ['category', 'aiSettings_kind_category'],
  ['firm', 'aiSettings_kind_firm'],
  ['party_group', 'aiSettings_kind_party_group'],
  ['bank', 'aiSettings_kind_bank'],
]);

export const aliasKindLabel = (kind: string): PlainMessageId => kindLabels.get(kind) ?? 'aiSettings_kind_item';

export interface LearnedNameRow extends Pick<AiAlias, 'id' | 'phrase' | 'kind' | 'hits'> {
  readonly kindLabel: PlainMessageId;
  /** The name of the record that the phrase means. Null if the record was not found. */
  readonly target: string | null;
  /** Formatted date, in the device's time zone. */
  readonly lastUsed: string | null;
}

function dayOf(stamp: string | null): string | null {
  const date = new Date(stamp ?? Number.NaN);
  return Number.isNaN(date.getTime()) ? null : dmyDate(isoDate(date));
}

export function learnedNameRows(
  aliases: readonly Pick<AiAlias, 'id' | 'phrase' | 'kind' | 'hits' | 'targetId' | 'lastUsedAt'>[],
  recordNames: ReadonlyMap<string, string>,
  memberNames: ReadonlyMap<string, string>,
): LearnedNameRow[] {
  return aliases.map(({ id, phrase, kind, hits, targetId, lastUsedAt }) => ({
    id,
    phrase,
    kind,
    kindLabel: aliasKindLabel(kind),
    target: (kind === 'user' ? memberNames : recordNames).get(targetId) ?? null,
    hits,
    lastUsed: dayOf(lastUsedAt),
  }));
}
