import { Perm } from '@/domain/company/permissions';
import { type RefusedAction, refusedAction, toUserError } from '../api/userError';
import { useCan } from '../company/permissions';
import { useOneAtATime } from '../forms/oneAtATime';

/** Result of an action on members, invitations or roles. These actions never throw. */
export type TeamResult<Facts = unknown> = ({ readonly ok: true } & Facts) | RefusedAction;

export const useCanManageUsers = (): boolean => useCan(Perm.membersManage);

/** Runs actions that only users who may manage members are allowed to. */
export function useTeamAction() {
  const allowed = useCanManageUsers();
  const { busy, run: runOnce } = useOneAtATime();

  async function run(work: () => Promise<unknown>): Promise<TeamResult> {
    if (!allowed) return refusedAction('err_noPermission');
    try {
      await work();
      return { ok: true };
    } catch (error) {
      return { ok: false, error: toUserError(error) };
    }
  }

  /** For forms: a second tap does nothing while the first request is running. */
  const runAlone = async (work: () => Promise<unknown>): Promise<TeamResult> =>
    (await runOnce(() => run(work))) ?? refusedAction('err_checkFields');

  return { busy, run, runAlone };
}
