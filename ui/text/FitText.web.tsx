import { useLayoutEffect, useRef } from 'react';
import type { FitTextProps } from './FitText';
import { LEAST_SIZE } from './figureRoom';
import { Text } from './Text';

const textSize = document.createRange();

/**
 * Whether the text is wider than its line. Fractions of a pixel count, because an amount that is only slightly too wide
 * already loses its last digits.
 */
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

/**
 * One line of text that shrinks to fit, down to the size `least`. Otherwise a long number would be cut off, and could
 * be mistaken for a smaller number.
 */
export function FitText({ least = LEAST_SIZE, ...props }: FitTextProps) {
  const text = useRef<unknown>(null);
  useLayoutEffect(() => {
    const line = text.current as HTMLElement;
    const again = () => shrink(line, least);
    again();
    const observer = new ResizeObserver(again);
    observer.observe(line);
    // Fits the text again when the web font has loaded, which may be wider than the fallback font.
    document.fonts?.addEventListener('loadingdone', again);
    return () => {
      observer.disconnect();
      document.fonts?.removeEventListener('loadingdone', again);
    };
  });
  return <Text ref={text as never} numberOfLines={1} {...props} />;
}
