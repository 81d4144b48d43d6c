import type { Theme } from '@/core/theme/nativeTheme';
import type { CellView } from '@/features/reports/model/cellView';

/** Dims the former figures while the new ones are loading. */
export const outdatedLook = { opacity: 0.4 } as const;

export function cellColor({ colors }: Theme, tone: CellView['tone']): string {
  if (tone === 'muted') return colors.textMuted;
  return tone === undefined || tone === 'neutral' ? colors.text : colors[tone];
}
