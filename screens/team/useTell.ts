import { useT } from '@/core/messages/useT';
import type { TeamResult } from '@/core/team/teamAction';
import { useSnack } from '../settings/blocks/SnackHost';

/** Returns a function that shows the result of a team action: the given text after a success, otherwise the error. */
export function useTell(): (result: TeamResult, done: string) => void {
  const show = useSnack();
  const t = useT();
  return (result, done) =>
    show(result.ok ? { message: done, tone: 'ok' } : { message: t(result.error.message), tone: 'error' });
}
