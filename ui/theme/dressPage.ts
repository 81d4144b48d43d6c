import type { Accent, ResolvedThemeMode } from '@/core/theme/tokens';

/** A phone has no page around the app. */
export function dressPage(_mode: ResolvedThemeMode, _accent: Accent): void {}
