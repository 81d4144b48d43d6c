import { useCompanyData } from '@/core/company/companyContext';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { UnitConversionRepository } from '@/data/items/unitConversionRepository';

/** The factors that items use between two units, the oldest first. */
export function useSavedRates() {
  const { companyId } = useCompanyData();
  const read = useRepoQuery(UnitConversionRepository.listQuery(companyId), UnitConversionRepository.map);
  return {
    read,
    savedRates: (baseUnitId: string | null, secondaryUnitId: string | null): string[] => [
      ...new Set(
        read.data
          .filter((pair) => pair.baseUnitId === baseUnitId && pair.secondaryUnitId === secondaryUnitId)
          .map(({ factor }) => factor.toFixed()),
      ),
    ],
  };
}
