/**
 * Sets the page's `lang`. Without it, browsers offer to translate the Hindi texts, and screen readers spell them out.
 */
export function setPageLanguage(locale: string): void {
  document.documentElement.lang = locale;
}
