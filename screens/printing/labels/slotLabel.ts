import type { T } from '@/core/messages/useT';

export const slotLabel = (t: T, slot: number): string =>
  slot === 0 ? t('barcode_header') : t('barcode_line', { n: slot });
