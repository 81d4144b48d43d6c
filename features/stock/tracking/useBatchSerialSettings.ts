import { useCompanyData } from '@/core/company/companyContext';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { type T, useT } from '@/core/messages/useT';
import { inOwnWords } from '@/core/settings/ownWords';
import { SettingsRepository } from '@/data/company/settingsRepository';
import type { Row } from '@/data/store/database';
import { type BatchSerialSettings, batchSerialSettings } from './trackingSettings';

type Mapper = (rows: Row[]) => BatchSerialSettings;

const mappers = new WeakMap<T, Mapper>();

/** One mapper for each language, so that `useRepoQuery` maps the settings only once for all components. */
function mapperIn(t: T): Mapper {
  const known = mappers.get(t);
  if (known) return known;
  const mapper: Mapper = (rows) => batchSerialSettings(inOwnWords(SettingsRepository.mapAll(rows), t));
  mappers.set(t, mapper);
  return mapper;
}

/** Returns the same object until the settings or the language change. */
export function useBatchSerialSettings(): BatchSerialSettings {
  const { companyId } = useCompanyData();
  return useRepoQuery(SettingsRepository.allQuery(companyId), mapperIn(useT())).data;
}
