import { type ActionResult, useAction } from './useAction';

interface Question {
  readonly target: { readonly id: string; readonly number: string } | null;
  readonly submit: () => Promise<ActionResult>;
}

/**
 * Returns the function to call once the user has confirmed to cancel or delete a record. It runs `submit` and shows the
 * result.
 */
export function useEnding(
  { target, submit }: Question,
  message: `${'sales' | 'pay'}_${'cancelled' | 'deleted'}` | `pay_${'cancelled' | 'deleted'}Out`,
  onDone?: () => void,
) {
  return useAction(async (): Promise<ActionResult> => {
    const result = await submit();
    if (!result.ok) return { ...result, about: target?.id };
    onDone?.();
    return { ok: true, message, values: { number: target?.number ?? '' } };
  }).run;
}
