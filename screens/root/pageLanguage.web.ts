/** Sets the page's `lang`, which tells browsers and screen readers whether the texts are in English or Hindi. */
export function setPageLanguage(locale: string): void {
  document.documentElement.lang = locale;
}
