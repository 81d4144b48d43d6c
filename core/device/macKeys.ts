import type { Platform } from './platform';

/** Whether shortcuts should be shown with the key names of a Mac. */
export const usesMacKeys = ({ os }: Pick<Platform, 'os'>): boolean => os === 'macos' || os === 'ios';
