import type { DocPrefixRow } from '@/data/documents/docPrefixes';

/** Each firm numbers each type of record in series of its own. */
export interface SeriesOwner {
  readonly firmId: string;
  readonly docType: string;
}

export const ownerKey = ({ firmId, docType }: SeriesOwner) => `${firmId}:${docType}`;

/** A prefix picked for one bill; it holds only for the firm and type that it was picked for. */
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
