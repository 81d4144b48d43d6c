import { codeId } from '@/core/messages/codeId';
import { stateName } from '@/core/messages/gstNames';
import type { PlainMessageId, T } from '@/core/messages/useT';
import { isNumberText } from '@/data/store/columnFilter';
import { gstStateName } from '@/domain/gst/stateCodes';
import { formatIndian, groupIndian } from '@/domain/money/indianFormat';
import { DISCOUNT_MODE } from '@/domain/payments/receiptModes';
import { accountName } from '../../cashbank/chart/systemAccounts';
import { paidMode } from '../../shared/payments/paymentModes';
import { gstLineLabel, gstSectionLabels } from './gstLabels';
import { type ReportStatus, statusLabel } from './reportLabels';
import { dateText } from './reportPeriods';
import { entryFor, valueRecord, valueRecords, valueText } from './rowValues';

export interface CellView {
  readonly text: string;
  readonly align: 'start' | 'end';
  readonly tone?: 'muted' | 'payable' | 'receivable' | ReportStatus['tone'];
  /** The unformatted decimal amount, with its sign. */
  readonly amount?: string;
  /** The message id of `text`. Only set for a status. */
  readonly label?: PlainMessageId;
}

export interface CellContext {
  readonly t: T;
  readonly view?: string | null;
  /** Formats for a printout. For example, a balance ends with "Dr" or "Cr" instead of "to receive" or "to pay". */
  readonly printed?: boolean;
}

const numericTypes = new Set(['money', 'balance', 'drcr', 'count', 'days', 'qty', 'percent']);

export const cellAlign = (type: string): CellView['align'] => (numericTypes.has(type) ? 'end' : 'start');

export const isZeroText = (text: string): boolean => /^-?0(\.0*)?$/.test(text);

/** Formats a quantity, e.g. 1234567.500 as 12,34,567.5. */
export function qtyText(text: string): string {
  const sign = text.startsWith('-') ? '-' : '';
  const [whole = '', decimals = ''] = text.slice(sign.length).split('.');
  const fraction = decimals.replace(/0+$/, '');
  return `${sign}${groupIndian(whole)}${fraction && `.${fraction}`}`;
}

/** Label of a payment mode. Uses `paidMode`, because `receiptModeOption` would label an order's advance as cash. */
export const reportModeText = (mode: string, t: T): string =>
  t(mode === DISCOUNT_MODE ? 'report_col_discount' : paidMode(mode).label);

/**
 * Lists the parts of a payment by bank account or else by mode, e.g. "Cash, Current (UTR 42), Discount ₹85.00". Only a
 * discount comes with its amount.
 */
export const payTypesText = (list: unknown, t: T): string =>
  valueRecords(list)
    .map(({ mode, bank, reference, amount }) => {
      const name = valueText(bank) || reportModeText(valueText(mode), t);
      if (amount) return `${name} ${cellView('money', amount, { t }).text}`;
      return reference ? `${name} (${reference})` : name;
    })
    .join(', ');

/** Label of a line in a statement: the name of its account, or a fixed text for the line's id. */
export function lineText(line: unknown, t: T): string {
  const { id, text } = valueRecord(line);
  return accountName(valueText(text), t) || (id ? t(codeId('report', String(id))) : '');
}

function amountCell(type: string, amount: string, { t, view, printed }: CellContext): CellView {
  const align = 'end';
  if (type === 'money') return { text: formatIndian(amount), align, amount };
  const isCredit = amount.startsWith('-');
  const text = formatIndian(isCredit ? amount.slice(1) : amount);
  const isZero = isZeroText(amount);
  if (type === 'drcr' || view === 'accounting' || printed) {
    return { text: isZero ? text : `${text} ${t(isCredit ? 'report_cr' : 'report_dr')}`, align, amount };
  }
  if (isZero) return { text, align, amount, tone: 'muted' };
  const owed = t(isCredit ? 'party_toPay' : 'party_toReceive');
  return { text: `${text} ${owed}`, align, amount, tone: isCredit ? 'payable' : 'receivable' };
}

function plainCellText(type: string, value: unknown, { t, printed }: CellContext): string {
  if (type === 'payment_types') return payTypesText(value, t);
  if (type === 'line') return lineText(value, t);
  const text = String(value);
  switch (type) {
    case 'qty':
      return qtyText(text);
    case 'percent':
      return `${text} %`;
    case 'date':
      return dateText(text);
    case 'days':
      return t('report_daysN', { n: Number(text) });
    case 'state':
      return (printed ? gstStateName(text) : stateName(text, t)) ?? text;
    case 'gst_section':
      return t(entryFor(gstSectionLabels, text) ?? 'gstr1_section');
    case 'gst_line':
      return t(gstLineLabel(text) ?? 'gstr3b_col_nature');
    default:
      return text;
  }
}

/** Formats a value by its column's type. An amount that is not a number and an unknown status are shown unchanged. */
export function cellView(type: string, value: unknown, context: CellContext): CellView {
  const align = cellAlign(type);
  if (value == null || value === '') return { text: '', align };
  if (type === 'money' || type === 'balance' || type === 'drcr') {
    const amount = String(value).trim();
    if (isNumberText(amount)) return amountCell(type, amount, context);
  }
  const status = type === 'status' ? statusLabel(value) : null;
  if (status) return { text: context.t(status.label), align, ...status };
  return { text: plainCellText(type, value, context), align };
}
