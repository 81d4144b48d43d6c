import type { IconName } from '@/core/theme/icons';

type SnackbarTone = 'neutral' | 'success' | 'danger';

interface SnackbarAction {
  readonly label: string;
  /** By default the icon `restore`. */
  readonly icon?: IconName;
  readonly onPress: () => void;
}

export interface SnackbarMessage {
  readonly id: number;
  /** The text itself in the user's language, not a message id. */
  readonly message: string;
  /** A second text in small print, e.g. the technical details of a failure. */
  readonly detail?: string;
  readonly tone: SnackbarTone;
  readonly action?: SnackbarAction;
  /** Whether the message stays until the user closes it or another one replaces it. */
  readonly stays?: boolean;
}

const listeners = new Set<() => void>();
let lastId = 0;
let current: SnackbarMessage | null = null;

function change(next: SnackbarMessage | null) {
  current = next;
  for (const listener of [...listeners]) listener();
}

/**
 * The app's snackbar, which shows one message at a time. Hide it before a company is closed: its "Undo" would write to
 * a closed database.
 */
export const snackbar = {
  show(message: string, options: Partial<Pick<SnackbarMessage, 'tone' | 'action' | 'detail' | 'stays'>> = {}): void {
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
