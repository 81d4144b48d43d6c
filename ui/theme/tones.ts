import type { Theme } from '@/core/theme/nativeTheme';

/** The meaning of a status, which decides its colour. */
export type Tone = 'primary' | 'success' | 'danger' | 'warning' | 'info' | 'pending' | 'neutral';

const roles = {
  primary: ['primarySoft', 'onPrimarySoft'],
  success: ['successSoft', 'success'],
  danger: ['dangerSoft', 'danger'],
  warning: ['warningSoft', 'warning'],
  info: ['infoSoft', 'info'],
  pending: ['warningSoft', 'pending'],
  neutral: ['surfaceMuted', 'textMuted'],
} as const;

/** Background colour of a tone, and the colour of icon and text on it. */
export function toneColors({ colors }: Theme, tone: Tone): { readonly bg: string; readonly fg: string } {
  const [bg, fg] = roles[tone] ?? roles.neutral;
  return { bg: colors[bg], fg: colors[fg] };
}
