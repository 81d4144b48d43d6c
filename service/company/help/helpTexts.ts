/**
 * What each setting changes, by the setting's key. The first paragraph is shown below the setting. If there are more, a
 * help button shows the whole text.
 */
export type HelpTexts = Readonly<Record<string, readonly [english: string, hindi: string]>>;
