import type { DocPrefixRow } from '@/data/documents/docPrefixes';

/** Each firm has separate number series for each type of record. */
export interface SeriesOwner {
  readonly firmId: string;
  readonly docType: string;
}

export const ownerKey = ({ firmId, docType }: SeriesOwner) => `${firmId}:${docType}`;

/** A prefix that was picked for one record. Ignored once the record has another firm or type. */
export interface PrefixChoice {
  readonly key: string;
  readonly value: string;
}

export function prefixInEffect(all: readonly DocPrefixRow[], owner: SeriesOwner, choice: PrefixChoice | null) {
  const own = all.filter((row) => ownerKey(row) === ownerKey(owner));
  const options = [...new Set(['', ...own.map(({ prefix }) => prefix)])];
  const chosen = choice?.key === ownerKey(owner) && options.includes(choice.value);
  return { options, value: chosen ? choice.value : (own.find(({ selected }) => selected)?.prefix ?? '') };
}
