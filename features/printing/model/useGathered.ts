import { useMemo } from 'react';
import { allReads, type ReadState } from '@/core/company/useRepoQuery';

type Read = ReadState & { readonly data: unknown };

/**
 * Combines several reads into one. `data` has their results by name, and stays the same object until a result changes.
 */
export function useGathered<Reads extends Readonly<Record<string, Read>>>(reads: Reads) {
  const all = Object.values(reads);
  const data = useMemo(
    () => Object.fromEntries(Object.entries(reads).map(([name, read]) => [name, read.data])),
    // biome-ignore lint/correctness/useExhaustiveDependencies: the reads are the same ones in every render
    all.map((read) => read.data),
  );
  return { ...allReads(...all), data: data as { readonly [Name in keyof Reads]: Reads[Name]['data'] } };
}
