/** What a setting really changes, by its key. The first paragraph stands under the setting, the rest behind its help button. */
export type HelpTexts = Readonly<Record<string, readonly [english: string, hindi: string]>>;
