import { useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useFirms, useMultiFirm } from '@/core/company/firms';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { FirmRepository } from '@/data/company/firmRepository';
import { useFirmAssets } from '../../printing/firmAssets';

/** A firm in a list of choices. */
export interface FirmOption {
  readonly id: string;
  readonly name: string;
  readonly logoUri: string | null;
  /** A short text that is shown in place of a missing logo. */
  readonly mark: string;
  /** Whether new records on this device belong to this firm by default. */
  readonly isDefault: boolean;
}

export function useFirmOptions(): readonly FirmOption[] {
  const { firms, inEffect } = useFirms();
  const pictures = useFirmAssets();
  return useMemo(() => {
    const marks = firmMarks(firms.map(({ name }) => name));
    return firms.map(({ id, name }, index) => ({
      id,
      name,
      mark: marks[index] ?? '',
      logoUri: pictures.get(id)?.logoUri ?? null,
      isDefault: id === inEffect?.id,
    }));
  }, [firms, inEffect, pictures]);
}

/**
 * Whether lists can be filtered by firm. A company that no longer bills under several firms still has the filter, for
 * its older bills.
 */
export const firmFilterShown = ({
  firms,
  multiFirm,
  firmsWithDocuments,
}: {
  readonly firms: number;
  readonly multiFirm: boolean;
  readonly firmsWithDocuments: number;
}): boolean => firms > 1 && (multiFirm || firmsWithDocuments > 1);

/** The firms by which a list can be filtered, and whether to show that filter. */
export function useFirmFilter(): { readonly show: boolean; readonly options: readonly FirmOption[] } {
  const { companyId } = useCompanyData();
  const options = useFirmOptions();
  const multiFirm = useMultiFirm();
  const { data: firmsWithDocuments } = useRepoQuery(
    FirmRepository.firmsWithDocumentsQuery(companyId),
    FirmRepository.mapCount,
  );
  return { show: firmFilterShown({ firms: options.length, multiFirm, firmsWithDocuments }), options };
}

/** The letter that is shown in place of a missing logo. */
export const firmInitial = (name: string): string => Array.from(name.trim())[0]?.toUpperCase() ?? '?';

const firstLetters = (word: string, count: number) => Array.from(word).slice(0, count).join('').toUpperCase();

/** A short text for each firm: its initial, or a longer text if several firms share the initial. */
export function firmMarks(names: readonly string[]): string[] {
  const words = names.map((name) => name.trim().split(/\s+/));
  const initials = names.map(firmInitial);
  const pairs = words.map(([first = '', second]) =>
    second ? firstLetters(first, 1) + firstLetters(second, 1) : firstLetters(first, 2),
  );
  const isUnique = (marks: readonly string[], mark = '') => marks.filter((other) => other === mark).length === 1;
  return initials.map((initial, index) => {
    if (isUnique(initials, initial)) return initial;
    const pair = pairs[index] ?? '';
    return isUnique(pairs, pair) ? pair : `${initial}${index + 1}`;
  });
}
