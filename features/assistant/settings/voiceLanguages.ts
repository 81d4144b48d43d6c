import type { PlainMessageId } from '@/core/messages/useT';

export const AI_VOICE_LANGUAGES = ['ta', 'en', 'hi'] as const;

export type VoiceLanguage = (typeof AI_VOICE_LANGUAGES)[number];

export const aiLanguageLabel = {
  ta: 'aiSettings_lang_ta',
  en: 'aiSettings_lang_en',
  hi: 'aiSettings_lang_hi',
} as const satisfies Record<VoiceLanguage, PlainMessageId>;

export interface LanguageRow {
  readonly lang: VoiceLanguage;
  readonly label: PlainMessageId;
  readonly on: boolean;
  /** Position among the ticked languages, from 1. Null if not ticked. */
  readonly position: number | null;
  readonly canUp: boolean;
  readonly canDown: boolean;
}

/** Removes unknown codes: the stored list may come from a version of the app with other languages. */
export const voiceLanguages = (codes: readonly string[]): VoiceLanguage[] =>
  [...new Set(codes)].flatMap((code) => AI_VOICE_LANGUAGES.filter((offered) => offered === code));

export function toggleLanguage(codes: readonly string[], lang: VoiceLanguage): VoiceLanguage[] {
  const ticked = voiceLanguages(codes);
  return ticked.includes(lang) ? ticked.filter((each) => each !== lang) : [...ticked, lang];
}

export function moveLanguage(codes: readonly string[], lang: VoiceLanguage, step: -1 | 1): VoiceLanguage[] {
  const ticked = voiceLanguages(codes);
  const neighbour = ticked.includes(lang) ? ticked[ticked.indexOf(lang) + step] : undefined;
  if (!neighbour) return ticked;
  return ticked.map((each) => (each === lang ? neighbour : each === neighbour ? lang : each));
}

/** The ticked languages in the user's order, followed by the others. */
export function languageRows(codes: readonly string[]): LanguageRow[] {
  const ticked = voiceLanguages(codes);
  return voiceLanguages([...ticked, ...AI_VOICE_LANGUAGES]).map((lang, at) => {
    const on = at < ticked.length;
    const label = aiLanguageLabel[lang];
    return { lang, label, on, position: on ? at + 1 : null, canUp: on && at > 0, canDown: at < ticked.length - 1 };
  });
}
