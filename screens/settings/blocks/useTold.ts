import type { SaveResult } from '@/core/settings/useSaveFeedback';
import { useNotify } from './SnackHost';

/** Waits for a save, tells how it ended, and gives whether it is stored. */
export function useTold(): (saving: Promise<SaveResult | null>) => Promise<boolean> {
  const notify = useNotify();
  return async (saving) => {
    const result = await saving;
    notify(result);
    return result?.ok ?? false;
  };
}
