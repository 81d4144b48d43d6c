import { createContext, type RefObject, useContext, useEffect } from 'react';
import type { ScrollViewInstance, ViewInstance } from 'react-native';

export const FormScrollContext = createContext<RefObject<ScrollViewInstance | null> | null>(null);

const MARGIN = 16;

/** Scrolls the surrounding form just far enough to show a view that was pushed below its lower edge. */
export function useKeepInView(): (view: ViewInstance | null) => void {
  const form = useContext(FormScrollContext);
  return (view) => {
    const scroll = form?.current;
    const content = scroll?.getInnerViewRef();
    if (!view || !scroll || !content) return;
    scroll.getNativeScrollRef()?.measureInWindow((_x, top, _width, room) =>
      view.measureInWindow((_x, y, _width, height) => {
        if (y + height <= top + room) return;
        view.measureLayout(content, (_x, within) => scroll.scrollTo({ y: within + height + MARGIN - room }));
      }),
    );
  };
}

/** Scrolls a newly built form to its top, e.g. after "Save & new". */
export function useBeginAtTop() {
  const form = useContext(FormScrollContext);
  useEffect(() => form?.current?.scrollTo({ y: 0, animated: false }), [form]);
}
