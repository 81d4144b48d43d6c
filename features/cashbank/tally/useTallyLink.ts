/*
 * Reads the Tally settings of the company and wraps calls to the service, so that the hooks built
 * on it share one way of reporting progress and failures.
 */
import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { SettingsRepository } from '@/data/company/settingsRepository';
import type { ActionResult } from '../../shared/editing/useAction';
import { tallyFailure } from './tallyOutcomes';

/**
 * The company's connection to Tally. Only available with the given permission. `call` never throws, but gives a message
 * for the error.
 */
export function useTallyLink(permission: string) {
  const { companyId } = useCompanyData();
  const { data: settings } = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const allowed = useCan(permission);
  // A count and not a flag: if two calls overlap, `busy` stays true until the second one has ended
  // too.
  const [running, setRunning] = useState(0);
  const url = settings['tally.url'];

  return {
    companyId,
    available: allowed && settings['tally.enabled'] === true,
    url: typeof url === 'string' ? url.trim() : '',
    busy: running > 0,
    async call(
      work: () => Promise<ActionResult>,
      known?: Readonly<Record<string, ActionResult>>,
    ): Promise<ActionResult> {
      setRunning((count) => count + 1);
      // The rejection becomes a result here, so the count goes down again after a failure as well.
      const result = await work().catch((error) => tallyFailure(error, known));
      setRunning((count) => count - 1);
      return result;
    },
  };
}
