import { vi } from 'vitest';

/** Stands in for the router in tests of screens: what was asked of it can be looked up. */
export const router = { push: vi.fn(), replace: vi.fn(), back: vi.fn(), canGoBack: () => false };
export const useRouter = () => router;
export const useLocalSearchParams = () => ({});
