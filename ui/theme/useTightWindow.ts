import { useLayoutClass } from '@/core/theme/accessors';
import { useShortWindow } from './useShortWindow';

/**
 * Whether the window is that of a phone, or a short one. Headings and filters then take less height, so that the first
 * screen also shows rows.
 */
export function useTightWindow(): boolean {
  const isPhone = useLayoutClass() === 'compact';
  return useShortWindow() || isPhone;
}
