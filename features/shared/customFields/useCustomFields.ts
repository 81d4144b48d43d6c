import { useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { allReads, useRecordQuery, useRepoQuery } from '@/core/company/useRepoQuery';
import type { CustomValueInput } from '@/data/company/customValue';
import { MasterRepository } from '@/data/items/masterRepository';
import { filledCustomFields } from './customValues';

type Entity = CustomValueInput['entity'];

/** The fields that the company has added to its items, parties or documents, in their order. */
export function useCustomFieldDefs(entity: Entity) {
  const { companyId } = useCompanyData();
  return useRepoQuery(MasterRepository.customFieldsQuery({ companyId, entity }), MasterRepository.mapCustomFields);
}

/** The custom fields of one record with their values, for the record's page. */
export function useFilledCustomFields(entity: Entity, recordId: string | null) {
  const defs = useCustomFieldDefs(entity);
  const values = useRecordQuery(
    recordId ? MasterRepository.customValuesQuery(recordId) : null,
    MasterRepository.mapCustomValues,
  );
  const fields = useMemo(() => filledCustomFields(values.data, defs.data), [values.data, defs.data]);
  return { fields, defs: defs.data, values: values.data, ...allReads(defs, values) };
}
