import { createContext, type RefObject, useContext, useEffect } from 'react';
import type { ScrollViewInstance, ViewInstance } from 'react-native';

export const FormScrollContext = createContext<RefObject<ScrollViewInstance | null> | null>(null);

const MARGIN = 16;

/** Scrolls the form around just far enough that a view which has been pushed under its lower edge is seen again. */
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

/** A form that is built anew, as after "Save & new", is shown from its top. */
export function useBeginAtTop() {
  const form = useContext(FormScrollContext);
  useEffect(() => form?.current?.scrollTo({ y: 0, animated: false }), [form]);
}
