import { createContext, type RefObject, useContext, useEffect, useRef, useState } from 'react';
import type { ScrollViewInstance, ViewInstance } from 'react-native';

type Marks = Set<RefObject<ViewInstance | null>>;

export const ErrorMarksContext = createContext<Marks | null>(null);

/** Lets the page or sheet around find what shows an error. Put the result on its view as `ref`. */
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

/** Leaves the label of the field, and a little of what stands above it, in view. */
const HEADROOM = 24;

/** Scrolls to the topmost error whenever the count of refused saves rises. */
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
    // The error of the field that was left by pressing "Save" is drawn after the press, by an earlier timer. A folded
    // section that opens for its error has to be laid out as well.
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
