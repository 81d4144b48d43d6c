/**
 * What each setting changes, by the setting's key. The first paragraph is shown below the setting, the rest behind its
 * help button.
 */
export type HelpTexts = Readonly<Record<string, readonly [english: string, hindi: string]>>;
