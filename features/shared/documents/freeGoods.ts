import type { T } from '@/core/messages/useT';
import { readAmount } from '../values/parseAmount';

/** The free goods of a line, with their unit: two boxes could be taken for two pieces. Empty if there are none. */
export const freeGoodsText = (qty: string | null, unit: string, t: T): string =>
  readAmount(qty ?? '')?.gt(0) ? t('sales_freeN', { qty: `${qty} ${unit}`.trim() }) : '';
