import type { IconName } from '@/core/theme/icons';

type SnackbarTone = 'neutral' | 'success' | 'danger';

interface SnackbarAction {
  readonly label: string;
  /** That of an undo when absent. */
  readonly icon?: IconName;
  readonly onPress: () => void;
}

export interface SnackbarMessage {
  readonly id: number;
  /** Finished text in the user's language. */
  readonly message: string;
  /** What a helper would want to know of a failure, in small print. */
  readonly detail?: string;
  readonly tone: SnackbarTone;
  readonly action?: SnackbarAction;
}

const listeners = new Set<() => void>();
let lastId = 0;
let current: SnackbarMessage | null = null;

function change(next: SnackbarMessage | null) {
  current = next;
  for (const listener of [...listeners]) listener();
}

/**
 * The one message that the app shows at a time. It belongs to the app, not to a screen: whoever closes a company hides
 * it first, or its undo would write to a closed database.
 */
export const snackbar = {
  show(message: string, options: Partial<Pick<SnackbarMessage, 'tone' | 'action' | 'detail'>> = {}): void {
    lastId += 1;
    change({ id: lastId, message, tone: 'neutral', ...options });
  },
  hide(): void {
    change(null);
  },
  current: (): SnackbarMessage | null => current,
  subscribe(listener: () => void): () => void {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
};
