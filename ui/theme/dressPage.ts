import type { Accent, ResolvedThemeMode } from '@/core/theme/tokens';

/** Nothing to do on a phone, where no web page surrounds the app. */
export function dressPage(_mode: ResolvedThemeMode, _accent: Accent): void {}
