import { createContext, type RefObject, useContext, useEffect } from 'react';
import type { ScrollViewInstance, ViewInstance } from 'react-native';

export const FormScrollContext = createContext<RefObject<ScrollViewInstance | null> | null>(null);

const MARGIN = 16;

/** Height that a snackbar covers at the lower edge of the form, e.g. while the next bill is already being scanned. */
const SNACKBAR = 72;

/**
 * Returns a function that scrolls the surrounding form just far enough to show a view that was pushed below its lower
 * edge. With `fromAbove`, it also scrolls up to a view above the upper edge, and leaves room for a snackbar. It then
 * scrolls without an animation, since the next call would measure a form that still moves.
 */
export function useKeepInView(): (view: ViewInstance | null, options?: { readonly fromAbove: boolean }) => void {
  const form = useContext(FormScrollContext);
  return (view, { fromAbove } = { fromAbove: false }) => {
    const scroll = form?.current;
    const content = scroll?.getInnerViewRef();
    if (!view || !scroll || !content) return;
    scroll.getNativeScrollRef()?.measureInWindow((_x, top, _width, room) =>
      view.measureInWindow((_x, y, _width, height) => {
        const covered = fromAbove ? SNACKBAR : 0;
        const isBelow = y + height > top + room - covered;
        if (!isBelow && (!fromAbove || y >= top)) return;
        view.measureLayout(content, (_x, within) =>
          scroll.scrollTo({
            y: isBelow ? within + height + covered + MARGIN - room : within - MARGIN,
            animated: !fromAbove,
          }),
        );
      }),
    );
  };
}

/** Scrolls a newly built form to its top, e.g. after "Save & new". */
export function useBeginAtTop() {
  const form = useContext(FormScrollContext);
  useEffect(() => form?.current?.scrollTo({ y: 0, animated: false }), [form]);
}
