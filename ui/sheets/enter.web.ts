import { type RefObject, useEffect } from 'react';
import { duration } from '@/core/theme/tokens';

/** Animates an element's entry. The browser runs the animation itself, so it stays smooth while the app is busy. */
export function useEnter(view: RefObject<unknown>, from: Keyframe) {
  useEffect(() => {
    const element = view.current as HTMLElement | null;
    if (!element?.animate || matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    element.animate([from, {}], { duration: duration.normal, easing: 'cubic-bezier(0.2, 0, 0, 1)' });
  }, [view, from]);
}
