import { type ReactNode, useEffect, useState } from 'react';
import { useCurrentMembership, useSession } from '../app/accessors';
import { useCoreInternal } from '../app/coreContext';
import { FirstSyncGate, type FirstSyncProgress } from '../sync/firstSync';
import { AccentMirror } from './accent';
import { CompanyContext } from './companyContext';
import { type CompanySession, openCompany } from './session';

interface CompanyDataProviderProps {
  /** Shown while the company is being opened, and if there is no company to open. */
  readonly opening: ReactNode;
  /** Shown if the company can't be opened. `retry` tries again. */
  readonly failed: (error: unknown, retry: () => void) => ReactNode;
  /** Shown during the first download. */
  readonly firstSync: (progress: FirstSyncProgress) => ReactNode;
  readonly children?: ReactNode;
}

type Outcome =
  | { readonly status: 'ready'; readonly session: CompanySession }
  | { readonly status: 'failed'; readonly error: unknown };

/** Opens the current company for the signed-in user. Closes it when the company or the user changes. */
export function CompanyDataProvider({ opening, failed, firstSync, children }: CompanyDataProviderProps) {
  const core = useCoreInternal();
  const membership = useCurrentMembership();
  const userId = useSession((session) => session.me?.user.id ?? null);
  const [attempt, setAttempt] = useState(0);
  // Compared as text: each time the profile is loaded, `membership` is a new object, which must not close the company.
  const companyKey = membership && JSON.stringify([membership.companyId, userId, attempt]);
  const [outcome, setOutcome] = useState<(Outcome & { readonly of: string }) | null>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: `companyKey` stands for the membership and the user
  useEffect(() => {
    if (!membership || !companyKey) return;
    let current = true;
    const show = (next: Outcome) => current && setOutcome({ of: companyKey, ...next });
    const { companyId } = membership;
    const { opened, leave } = core.files.enter(companyId, () => openCompany(core, membership, userId));
    opened.then(
      (session) => show({ status: 'ready', session }),
      (error) => show({ status: 'failed', error }),
    );
    return () => {
      current = false;
      // Forgets the closed session. If the same company is opened again, its closed database must not be used.
      setOutcome(null);
      leave();
      core.sendLeftovers();
    };
  }, [core, companyKey]);

  if (!outcome || outcome.of !== companyKey) return opening;
  if (outcome.status === 'failed') return failed(outcome.error, () => setAttempt(attempt + 1));
  return (
    <CompanyContext value={outcome.session}>
      <AccentMirror />
      <FirstSyncGate render={firstSync}>{children}</FirstSyncGate>
    </CompanyContext>
  );
}
