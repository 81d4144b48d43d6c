import { vi } from 'vitest';

/** Replaces the router in tests of screens. Its mocks record the calls. */
export const router = { push: vi.fn(), replace: vi.fn(), back: vi.fn(), setParams: vi.fn(), canGoBack: () => false };
export const useRouter = () => router;
export const useNavigation = () => ({ getState: () => ({ routes: [] }) });
export const Stack = () => null;
export const useIsFocused = () => true;
export const usePathname = () => '/';
/** The path and query parameters of the screen under test. */
export const useLocalSearchParams = vi.fn((): Record<string, string | string[]> => ({}));

let guard = { holds: false, ask: () => {} };

export function usePreventRemove(holds: boolean, ask: () => void) {
  guard = { holds, ask };
  return () => {
    guard.holds = false;
  };
}

/**
 * Leaves the screen like the system's back gesture. Returns false if the screen stopped it to ask about unsaved
 * changes.
 */
export function leave(): boolean {
  if (guard.holds) guard.ask();
  return !guard.holds;
}
