/*
 * Runs the connection test and keeps its latest result, so that the message can stay on the screen
 * after the call.
 */
import { useState } from 'react';
import { useApi } from '@/core/app/accessors';
import { Perm } from '@/domain/company/permissions';
import type { ActionResult } from '../../shared/editing/useAction';
import { tallySetupFailures, tallyTestOutcome } from './tallyOutcomes';
import { useTallyLink } from './useTallyLink';

/** Tests whether the service can reach Tally at the URL in the settings. */
export function useTallyTest() {
  const api = useApi();
  const { companyId, available, busy, call } = useTallyLink(Perm.settingsManage);
  const [last, setLast] = useState<ActionResult | null>(null);

  async function run(): Promise<ActionResult> {
    const result = await call(async () => tallyTestOutcome(await api.testTally(companyId)), tallySetupFailures);
    // Failures are kept too, as `call` gives them back as results. Until a new test ends, the
    // previous result remains.
    setLast(result);
    return result;
  }
  return { available, busy, last, run };
}
