import { useCompanyData } from '@/core/company/companyContext';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { SettingsRepository } from '@/data/company/settingsRepository';
import type { Row } from '@/data/store/database';
import { type BatchSerialSettings, batchSerialSettings } from './trackingSettings';

const mapTrackingSettings = (rows: Row[]) => batchSerialSettings(SettingsRepository.mapAll(rows));

/** The same record for as long as the company's settings stay as they are. */
export function useBatchSerialSettings(): BatchSerialSettings {
  const { companyId } = useCompanyData();
  return useRepoQuery(SettingsRepository.allQuery(companyId), mapTrackingSettings).data;
}
