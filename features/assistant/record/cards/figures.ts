import type { AnswerMetric } from '@/core/assistant/answerViews';
import type { PlainMessageId, T } from '@/core/messages/useT';
import type { Decimal } from '@/domain/money/decimal';
import { paiseToRupees } from '@/domain/money/paise';
import { decimalView } from '../../../shared/values/amounts';
import type { RecordAsk } from '../recordOpenSchema';
import type { RecordCard } from './recordCard';

export const askLabels: Readonly<Record<RecordAsk, PlainMessageId>> = {
  balance: 'record_balance',
  phone: 'ptx_phone',
  address: 'ptx_billingAddress',
  gstin: 'ptx_gstin',
  email: 'ptx_email',
  last_bill: 'record_lastBill',
  overdue: 'record_overdueBills',
  stock: 'stock',
  sale_price: 'salePrice',
  mrp: 'mrp',
  purchase_price: 'purchasePrice',
  location: 'record_where',
  points: 'record_points',
  value: 'record_pointsValue',
  cash: 'nav_cashInHand',
  bank_count: 'record_bankCount',
  bank_total: 'record_bankTotal',
  cheques_in: 'record_chequesInAll',
  cheques_out: 'record_chequesOutAll',
};

/** A bigint is in paise, a Decimal in rupees. */
export function moneyFigure(
  id: string,
  label: string,
  amount: bigint | Decimal,
  { signed = false } = {},
): AnswerMetric {
  const rupees = typeof amount === 'bigint' ? paiseToRupees(amount) : amount;
  const { text, value } = decimalView(signed ? rupees : rupees.abs());
  return { id, label, text, amount: value };
}

/** A figure that the user can ask for, e.g. the stock of an item. `promoteAsk` finds it by its id. */
export const askedFigure = (ask: RecordAsk, text: string, t: T): AnswerMetric => ({
  id: ask,
  label: t(askLabels[ask]),
  text,
});

export const dotted = (...parts: (string | null)[]): string => parts.filter(Boolean).join(' · ');

/** Makes the requested figure the main one. */
export function promoteAsk(card: RecordCard, ask: RecordAsk | null, t: T, costView: boolean): RecordCard {
  if (!ask || card.main?.id === ask) return card;
  const found = card.others.find(({ id }) => id === ask);
  // The price may exist but be hidden from this user, so the card must not say "Not saved".
  if (!found && ask === 'purchase_price' && !costView) return card;
  const rest = card.others.filter((figure) => figure !== found);
  const main = found ?? askedFigure(ask, t('record_notSaved'), t);
  return { ...card, main, others: card.main ? [card.main, ...rest] : rest };
}
