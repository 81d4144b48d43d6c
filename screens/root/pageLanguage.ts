/** A phone has no page to tell the language to. */
export function setPageLanguage(_locale: string): void {}
