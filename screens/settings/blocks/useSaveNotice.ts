import type { SaveResult } from '@/core/settings/useSaveFeedback';
import { useNotify } from './SnackHost';

/**
 * Returns a function that waits for a save, shows its result in the snackbar, and resolves to whether the data was
 * saved.
 */
export function useSaveNotice(): (saving: Promise<SaveResult | null>) => Promise<boolean> {
  const notify = useNotify();
  return async (saving) => {
    const result = await saving;
    notify(result);
    return result?.ok ?? false;
  };
}
