import { type RefObject, useEffect } from 'react';
import { duration } from '@/core/theme/tokens';

/** Lets an element enter the page. The browser moves it by itself, however busy the app is. */
export function useEnter(view: RefObject<unknown>, from: Keyframe) {
  useEffect(() => {
    const element = view.current as HTMLElement | null;
    if (!element?.animate || matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    element.animate([from, {}], { duration: duration.normal, easing: 'cubic-bezier(0.2, 0, 0, 1)' });
  }, [view, from]);
}
