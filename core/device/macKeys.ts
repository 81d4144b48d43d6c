import type { Platform } from './platform';

/** Whether the keyboard names its keys the way a Mac does. */
export const usesMacKeys = ({ os }: Pick<Platform, 'os'>): boolean => os === 'macos' || os === 'ios';
