import { createContext, type RefObject, useContext, useEffect, useRef, useState } from 'react';
import type { ScrollViewInstance, ViewInstance } from 'react-native';

type Marks = Set<RefObject<ViewInstance | null>>;

export const ErrorMarksContext = createContext<Marks | null>(null);

/**
 * Marks a field that shows an error, so that the page or sheet can scroll to it. Attach the result as the `ref` of the
 * field's view.
 */
export function useErrorMark(wrong: boolean): RefObject<ViewInstance | null> {
  const marks = useContext(ErrorMarksContext);
  const view = useRef<ViewInstance>(null);
  useEffect(() => {
    if (!wrong) return;
    marks?.add(view);
    return () => void marks?.delete(view);
  }, [marks, wrong]);
  return view;
}

/** Space to leave above the error, so that the field's label stays visible. */
const HEADROOM = 24;

/** Scrolls to the topmost error after each refused save. `refusals` is the number of refused saves. */
export function useErrorReveal(refusals: number) {
  const [marks] = useState<Marks>(() => new Set());
  const scroll = useRef<ScrollViewInstance>(null);
  useEffect(() => {
    if (refusals === 0) return;
    function reveal() {
      const content = scroll.current?.getInnerViewRef();
      if (!content) return;
      let top = Number.POSITIVE_INFINITY;
      for (const { current } of marks) {
        current?.measureLayout(content, (_, y) => {
          top = Math.min(top, y);
          scroll.current?.scrollTo({ y: Math.max(0, top - HEADROOM) });
        });
      }
    }
    let frame = 0;
    // Waits until all errors are shown: a field that loses the focus by the press on "Save" shows its error only after
    // the press.
    const timer = setTimeout(() => {
      frame = requestAnimationFrame(reveal);
    });
    return () => {
      clearTimeout(timer);
      cancelAnimationFrame(frame);
    };
  }, [refusals, marks]);
  return { marks, scroll };
}
