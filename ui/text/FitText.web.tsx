import { useLayoutEffect, useRef } from 'react';
import type { FitTextProps } from './FitText';
import { LEAST_SIZE } from './figureRoom';
import { Text } from './Text';

const textSize = document.createRange();

/** To the fraction of a pixel: an amount that is a hair too wide already loses its last digits. */
function isCut(line: HTMLElement): boolean {
  textSize.selectNodeContents(line);
  return textSize.getBoundingClientRect().width > line.getBoundingClientRect().width;
}

function shrink(line: HTMLElement, smallest: number) {
  line.style.fontSize = '';
  const { clientWidth, scrollWidth } = line;
  if (clientWidth === 0 || !isCut(line)) return;
  const own = Number.parseFloat(getComputedStyle(line).fontSize);
  const least = Math.min(own, smallest);
  let size = Math.ceil((own * clientWidth) / scrollWidth);
  do {
    line.style.fontSize = `${Math.max(size, least)}px`;
    size -= 1;
  } while (size >= least && isCut(line));
}

/** One line that gets smaller where it does not fit: half a number would be read as a whole one. */
export function FitText({ least = LEAST_SIZE, ...props }: FitTextProps) {
  const text = useRef<unknown>(null);
  useLayoutEffect(() => {
    const line = text.current as HTMLElement;
    const again = () => shrink(line, least);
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
