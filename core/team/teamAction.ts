import { Perm } from '@/domain/company/permissions';
import { type RefusedAction, refusedAction, toUserError } from '../api/userError';
import { useCan } from '../company/permissions';
import { useOneAtATime } from '../forms/oneAtATime';

/** How an action on people, invitations or roles ended. None of them throws. */
export type TeamResult<Facts = unknown> = ({ readonly ok: true } & Facts) | RefusedAction;

export const useCanManageUsers = (): boolean => useCan(Perm.membersManage);

/** Runs actions for a user who may manage the team, and for no other. */
export function useTeamAction() {
  const allowed = useCanManageUsers();
  const { busy, run: alone } = useOneAtATime();

  async function run(work: () => Promise<unknown>): Promise<TeamResult> {
    if (!allowed) return refusedAction('err_noPermission');
    try {
      await work();
      return { ok: true };
    } catch (error) {
      return { ok: false, error: toUserError(error) };
    }
  }

  /** For a form: a second press while the first is under way sends nothing. */
  const runAlone = async (work: () => Promise<unknown>): Promise<TeamResult> =>
    (await alone(() => run(work))) ?? refusedAction('err_checkFields');

  return { busy, run, runAlone };
}
