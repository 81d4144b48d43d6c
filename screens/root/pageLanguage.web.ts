/** Without it, a browser offers to translate the Hindi page, and screen readers spell it out. */
export function setPageLanguage(locale: string): void {
  document.documentElement.lang = locale;
}
