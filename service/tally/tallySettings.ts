import { SettingsRepository } from '@/data/company/settingsRepository';
import { text } from '@/data/store/rowReaders';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { compareText } from '@/domain/shared/compareText';
import { Problem } from '../http/problem';
import { type RowData, readRows } from '../store/companyRows';
import type { Store } from '../store/store';
import { plainText } from './xml';

export interface TallySettings {
  readonly url: string;
  /** Empty for the company that is open in Tally. */
  readonly company: string;
  readonly salesLedger: string;
  readonly voucherType: string;
  readonly withItems: boolean;
}

const writtenAt = (row: RowData) => `${text(row, 'hlc')} ${text(row, 'updated_at')}`;

/** The company's settings for Tally. Throws if Tally is not turned on. */
export function tallySettings(store: Store, companyId: string): TallySettings {
  const rows = readRows(store, companyId, 'company_settings').map(({ data }) => data);
  // If two rows have the same key, the later one counts, as on the devices.
  const values = SettingsRepository.mapAll(rows.sort((a, b) => compareText(writtenAt(a), writtenAt(b))));
  if (values['tally.enabled'] !== true) throw new Problem(409, 'TALLY_OFF', 'Tally is not turned on for this company.');
  const textOf = (key: string) =>
    plainText(SettingsRegistry.stringValue(values, key)) ||
    SettingsRegistry.stringValue(SettingsRegistry.defaults(), key);
  return {
    url: textOf('tally.url'),
    company: textOf('tally.company'),
    salesLedger: textOf('tally.sales_ledger'),
    voucherType: textOf('tally.voucher_type'),
    withItems: SettingsRegistry.enabled(values, 'tally.with_items'),
  };
}
