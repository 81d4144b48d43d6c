import { useT } from '@/core/messages/useT';
import type { TeamResult } from '@/core/team/teamAction';
import { useSnack } from '../settings/blocks/SnackHost';

/** Tells how an action on the team ended: with the given text, or with its error. */
export function useTell(): (result: TeamResult, done: string) => void {
  const show = useSnack();
  const t = useT();
  return (result, done) =>
    show(result.ok ? { message: done, tone: 'ok' } : { message: t(result.error.message), tone: 'error' });
}
