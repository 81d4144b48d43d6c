import { readJson } from '@/data/store/jsonText';
import type { CompanyRow } from '../../store/companyRows';
import type { Upload } from '../upload';

/** The value of a setting. Two devices may each have created a row for it: the later row wins, as on the devices. */
export function settingOf(upload: Upload, key: string): unknown {
  const stamp = ({ data }: CompanyRow) => `${data.hlc} ${data.updated_at}`;
  const [setting] = upload.rowsWith('company_settings', 'key', key).toSorted((a, b) => (stamp(a) < stamp(b) ? 1 : -1));
  return readJson(`${setting?.data.value ?? ''}`);
}
