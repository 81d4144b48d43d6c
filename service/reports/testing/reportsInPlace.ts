import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Store } from '../../store/store';
import type { DoReportJob } from '../engine/job';
import { ReportEngine } from '../engine/reportEngine';

/**
 * Computes reports for a store that is kept in memory. No other thread or connection can read such a store, so each
 * report is made from a snapshot in a file.
 */
export const reportsInPlace =
  (store: Store): DoReportJob =>
  async (job) => {
    const folder = mkdtempSync(join(tmpdir(), 'kelvara-reports-'));
    const file = join(folder, 'store.db');
    const engine = new ReportEngine(file);
    try {
      store.run('VACUUM INTO ?', file);
      return await engine.do(job);
    } finally {
      engine.close();
      rmSync(folder, { recursive: true });
    }
  };
