/*
 * Sorts a window width into three classes; a width equal to a breakpoint gets the larger class.
 */
import { breakpoints } from './tokens';

export type LayoutClass = 'compact' | 'medium' | 'expanded';

export function layoutClassFor(width: number): LayoutClass {
  if (width < breakpoints.medium) return 'compact';
  return width < breakpoints.expanded ? 'medium' : 'expanded';
}
