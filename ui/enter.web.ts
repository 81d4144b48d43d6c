import { type RefObject, useEffect, useLayoutEffect } from 'react';
import { duration } from '@/core/theme/tokens';

const moves = (element: HTMLElement | null): element is HTMLElement =>
  Boolean(element?.animate) && !matchMedia('(prefers-reduced-motion: reduce)').matches;

/** Lets an element enter the page. The browser moves it by itself, however busy the app is. */
export function useEnter(view: RefObject<unknown>, from: Keyframe) {
  useEffect(() => {
    const element = view.current as HTMLElement | null;
    if (moves(element))
      element.animate([from, {}], { duration: duration.normal, easing: 'cubic-bezier(0.2, 0, 0, 1)' });
  }, [view, from]);
}

/** Leaves a picture that fades: the element itself is gone at once, and what lies under it can be pressed. */
export function useFadeOut(view: RefObject<HTMLElement | null>) {
  useLayoutEffect(() => {
    const element = view.current;
    return () => {
      if (!moves(element)) return;
      const picture = element.cloneNode(true) as HTMLElement;
      Object.assign(picture.style, { position: 'fixed', inset: 0, pointerEvents: 'none' });
      picture.inert = true;
      document.body.append(picture);
      const parts = picture.querySelectorAll('*');
      element.querySelectorAll('*').forEach((part, index) => {
        const copy = parts[index];
        if (part.scrollTop > 0 && copy) copy.scrollTop = part.scrollTop;
      });
      picture.animate([{}, { opacity: 0 }], { duration: duration.fast }).onfinish = () => picture.remove();
    };
  }, [view]);
}
