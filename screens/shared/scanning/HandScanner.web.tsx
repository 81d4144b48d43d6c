import { useEffect, useEffectEvent } from 'react';
import { useInFront } from '@/core/navigation/inFront';
import { useCodeScanner } from '@/core/scanner/codeScanner';
import type { HandScannerProps } from './HandScanner';

type Box = HTMLInputElement | HTMLTextAreaElement;

const isBox = (target: EventTarget | null): target is Box =>
  (target instanceof HTMLInputElement && target.type !== 'checkbox') || target instanceof HTMLTextAreaElement;

/** Whether a scanned code can be the text of this box. A read-only box takes no text, so the code would be lost. */
const takesCode = ({ inputMode, readOnly, dataset }: Box) =>
  !readOnly && inputMode !== 'decimal' && dataset.noCode === undefined;

/** Keys with which scanners end a code. Most press Enter, some are set to Tab. */
const endsCode = (key: string) => key === 'Enter' || key === 'Tab';

/** Number of open sheets that have a `HandScanner` of their own. Meanwhile, the one of the page below is off. */
let sheetsWithScanner = 0;

/**
 * Returns a function that restores the current text of a box. It uses the browser's own setter and an input event,
 * because React would not notice a plain assignment.
 */
function textRestorer(target: EventTarget | null): () => void {
  if (!isBox(target)) return () => {};
  const { value, selectionStart, selectionEnd } = target;
  return () => {
    if (target.value === value) return;
    Object.getOwnPropertyDescriptor(Object.getPrototypeOf(target), 'value')?.set?.call(target, value);
    target.dispatchEvent(new Event('input', { bubbles: true }));
    if (selectionStart !== null) target.setSelectionRange(selectionStart, selectionEnd);
  };
}

/**
 * Returns the search box of the open sheet, for keys that are typed outside a text box. Returns null if a text box has
 * the focus, or if there is no search box.
 */
function searchBoxFor(target: EventTarget | null): HTMLInputElement | null {
  const search = [...document.querySelectorAll<HTMLInputElement>('[aria-modal] input[enterkeyhint=search]')].at(-1);
  return search && !isBox(target) ? search : null;
}

/**
 * Recognizes the codes that a hand scanner types. The one of a page also gets the codes that are scanned while a sheet
 * without its own `HandScanner` covers the page, e.g. a list of payment modes. The scanner's Enter would otherwise
 * choose something there.
 */
export function HandScanner(props: HandScannerProps) {
  const { scanner, sheet = null, amountsOnly = sheet === null, onCodeInText, children } = props;
  const inFront = useInFront();
  const textScanner = useCodeScanner((code) => onCodeInText?.(code));

  const isSheetInFront = sheet !== null && inFront;
  useEffect(() => {
    if (!isSheetInFront) return;
    sheetsWithScanner += 1;
    return () => {
      sheetsWithScanner -= 1;
    };
  }, [isSheetInFront]);

  const listen = useEffectEvent((event: KeyboardEvent) => {
    const { key, timeStamp: at, target } = event;
    if (!scanner || !inFront || event.ctrlKey || event.altKey || event.metaKey || event.isComposing) return;
    if (sheet === null && sheetsWithScanner > 0) return;
    const isPageCovered = sheet === null && document.querySelector('[aria-modal]') !== null;
    const keepsText = amountsOnly && !isPageCovered;
    if (keepsText && isBox(target) && takesCode(target)) {
      if (endsCode(key)) textScanner.entered(at);
      else if (key.length === 1) textScanner.typed({ text: key, at, sheet, restoreText: () => {} });
      return;
    }

    if (endsCode(key)) {
      if (!scanner.entered(at)) return;
    } else {
      if (key.length !== 1) return;
      const search = key === ' ' || keepsText ? null : searchBoxFor(target);
      search?.focus();
      search?.select();
      const box = search ?? target;
      const isScanned = scanner.typed({ text: key, at, sheet, restoreText: textRestorer(box) });
      // Only text boxes get the keys of a scanner. Otherwise a space inside a code would press the focused button.
      if (!isScanned || isBox(box)) return;
    }
    event.preventDefault();
    event.stopImmediatePropagation();
  });
  useEffect(() => {
    const onKeyDown = (event: KeyboardEvent) => listen(event);
    // In the capture phase, before any box or button: the scanner's Enter must not press the focused button.
    window.addEventListener('keydown', onKeyDown, true);
    return () => window.removeEventListener('keydown', onKeyDown, true);
  }, []);
  return children;
}
