import { useEffect, useEffectEvent } from 'react';
import { useInFront } from '@/core/navigation/inFront';
import type { HandScannerProps } from './HandScanner';

type Box = HTMLInputElement | HTMLTextAreaElement;

const isBox = (target: EventTarget | null): target is Box =>
  (target instanceof HTMLInputElement && target.type !== 'checkbox') || target instanceof HTMLTextAreaElement;

const takesCode = ({ inputMode, dataset }: Box) => inputMode !== 'decimal' && dataset.noCode === undefined;

/** The way back to what a box holds now. A form hears only of what is entered as a browser enters it. */
function wayBack(target: EventTarget | null): () => void {
  if (!isBox(target)) return () => {};
  const { value, selectionStart, selectionEnd } = target;
  return () => {
    if (target.value === value) return;
    Object.getOwnPropertyDescriptor(Object.getPrototypeOf(target), 'value')?.set?.call(target, value);
    target.dispatchEvent(new Event('input', { bubbles: true }));
    if (selectionStart !== null) target.setSelectionRange(selectionStart, selectionEnd);
  };
}

/** From a row of a list, typing leads back to its search: what is typed next is searched next. */
function searchBoxFor(target: EventTarget | null): HTMLInputElement | null {
  const search = [...document.querySelectorAll<HTMLInputElement>('[aria-modal] input[enterkeyhint=search]')].at(-1);
  return search && !isBox(target) ? search : null;
}

export function HandScanner(props: HandScannerProps) {
  const { scanner, sheet = null, amountsOnly = sheet === null, children } = props;
  const inFront = useInFront();
  const listen = useEffectEvent((event: KeyboardEvent) => {
    const { key, timeStamp: at, target } = event;
    if (!scanner || !inFront || event.ctrlKey || event.altKey || event.metaKey || event.isComposing) return;
    if (amountsOnly && isBox(target) && takesCode(target)) return;
    if (sheet === null && document.querySelector('[aria-modal]')) return;

    if (key === 'Enter') {
      if (!scanner.entered(at)) return;
    } else {
      if (key.length !== 1) return;
      const search = key === ' ' || amountsOnly ? null : searchBoxFor(target);
      search?.focus();
      search?.select();
      const box = search ?? target;
      const goesOn = scanner.typed({ text: key, at, sheet, putBack: wayBack(box) });
      // A blank in the middle of a code would press the button that has the keyboard.
      if (!goesOn || isBox(box)) return;
    }
    event.preventDefault();
    event.stopImmediatePropagation();
  });
  useEffect(() => {
    const hear = (event: KeyboardEvent) => listen(event);
    // Before any box or button: Enter must not press or pick what happens to have the keyboard.
    window.addEventListener('keydown', hear, true);
    return () => window.removeEventListener('keydown', hear, true);
  }, []);
  return children;
}
