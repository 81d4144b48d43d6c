/** Does nothing on a phone, which has no HTML page. */
export function setPageLanguage(_locale: string): void {}
