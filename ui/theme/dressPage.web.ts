import { cssVariables } from '@/core/theme/cssVariables';
import type { Accent, ResolvedThemeMode } from '@/core/theme/tokens';
import { keepLinesApart } from '../fields/pastedLines.web';

// CSS for what React Native's styles cannot express, e.g. focus rings and hover effects.
const pageRules = `
@font-face { font-family: Inter; src: url(/fonts/inter.woff2) format("woff2"); font-weight: 400 700; font-display: swap; }
html { background: var(--c-bg); -webkit-text-size-adjust: 100%; }
:focus-visible:not(:where(input:not([type="checkbox"]), textarea)) { outline: 3px solid var(--c-ring); outline-offset: 2px; }
[data-framed]:focus-visible { outline-offset: -3px; }
input:not([type="checkbox"]):focus-visible, textarea:focus-visible { outline-style: none; }
input[type="checkbox"] { border-radius: 13px; }
[data-quiet]:focus-visible { outline: none; }
[data-slop]::before { content: ""; position: absolute; inset: -4px; }
[data-slop="8"]::before { inset: -8px; }
[data-slop="12"]::before { inset: -12px; }
@media (hover: hover) {
  [role="button"]:not([aria-disabled="true"], [data-quiet]):hover,
  [role="radio"]:not([aria-disabled="true"]):hover,
  [role="checkbox"]:not([aria-disabled="true"]):hover { filter: brightness(0.97); }
  [data-theme="dark"] [role="button"]:not([aria-disabled="true"], [data-quiet]):hover { filter: brightness(1.12); }
}
`;

let sheet: HTMLStyleElement | undefined;

/** Applies the theme to the browser's own parts, such as scroll bars and focus rings. */
export function dressPage(mode: ResolvedThemeMode, accent: Accent): void {
  if (!sheet) {
    sheet = document.createElement('style');
    sheet.textContent = cssVariables() + pageRules;
    document.head.append(sheet);
    document.addEventListener('paste', keepLinesApart);
    // Makes the phone's keyboard shrink the page instead of covering the field.
    const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]');
    if (viewport) viewport.content = 'width=device-width, initial-scale=1, interactive-widget=resizes-content';
  }
  Object.assign(document.documentElement.dataset, { theme: mode, accent });
}
