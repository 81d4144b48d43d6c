import { useLayoutEffect, useRef } from 'react';
import { Text, type TextProps } from './Text';

function shrink(line: HTMLElement) {
  line.style.fontSize = '';
  const { clientWidth, scrollWidth } = line;
  if (scrollWidth <= clientWidth) return;
  const size = Number.parseFloat(getComputedStyle(line).fontSize);
  line.style.fontSize = `${Math.floor((size * clientWidth) / scrollWidth)}px`;
}

/** One line that gets smaller where it does not fit: half a number would be read as a whole one. */
export function FitText(props: TextProps) {
  const text = useRef<unknown>(null);
  useLayoutEffect(() => {
    const line = text.current as HTMLElement;
    const again = () => shrink(line);
    again();
    const observer = new ResizeObserver(again);
    observer.observe(line);
    // The typeface may arrive after the text, and be wider than the one that stood in for it.
    document.fonts?.addEventListener('loadingdone', again);
    return () => {
      observer.disconnect();
      document.fonts?.removeEventListener('loadingdone', again);
    };
  });
  return <Text ref={text as never} numberOfLines={1} {...props} />;
}
