import { useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useFirms, useMultiFirm } from '@/core/company/firms';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { FirmRepository } from '@/data/company/firmRepository';
import { useFirmAssets } from '../../printing/firmAssets';

/** A firm to choose. */
export interface FirmOption {
  readonly id: string;
  readonly name: string;
  readonly logoUri: string | null;
  /** New records on this device are made under it. */
  readonly isDefault: boolean;
}

export function useFirmOptions(): readonly FirmOption[] {
  const { firms, inEffect } = useFirms();
  const pictures = useFirmAssets();
  return useMemo(
    () =>
      firms.map(({ id, name }) => ({
        id,
        name,
        logoUri: pictures.get(id)?.logoUri ?? null,
        isDefault: id === inEffect?.id,
      })),
    [firms, inEffect, pictures],
  );
}

/** A company that gave up billing under several firms keeps the filter for the bills of that time. */
export const firmFilterShown = ({
  firms,
  multiFirm,
  firmsWithDocuments,
}: {
  readonly firms: number;
  readonly multiFirm: boolean;
  readonly firmsWithDocuments: number;
}): boolean => firms > 1 && (multiFirm || firmsWithDocuments > 1);

/** The firms that a list can be narrowed to, and whether it is worth offering them. */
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

/** Stands for a firm without a logo. */
export const firmInitial = (name: string): string => Array.from(name.trim())[0]?.toUpperCase() ?? '?';
