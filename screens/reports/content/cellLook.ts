import type { Theme } from '@/core/theme/nativeTheme';
import type { CellView } from '@/features/reports/model/cellView';

/** Figures that answer the last question, while those of the new one are on their way. */
export const outdatedLook = { opacity: 0.4 } as const;

export function cellColor({ colors }: Theme, tone: CellView['tone']): string {
  if (tone === 'muted') return colors.textMuted;
  return tone === undefined || tone === 'neutral' ? colors.text : colors[tone];
}
