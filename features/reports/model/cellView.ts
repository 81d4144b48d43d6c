import { codeId } from '@/core/messages/codeId';
import { stateName } from '@/core/messages/gstNames';
import type { PlainMessageId, T } from '@/core/messages/useT';
import { isNumberText } from '@/data/store/columnFilter';
import { gstStateName } from '@/domain/gst/stateCodes';
import { formatIndian, groupIndian } from '@/domain/money/indianFormat';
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
  /** The signed decimal text behind an amount. */
  readonly amount?: string;
  /** Of a status. */
  readonly label?: PlainMessageId;
}

export interface CellContext {
  readonly t: T;
  readonly view?: string | null;
  /** On paper, where a screen tells by a colour who owes and who is owed. */
  readonly printed?: boolean;
}

const numericTypes = new Set(['money', 'balance', 'drcr', 'count', 'days', 'qty', 'percent']);

export const cellAlign = (type: string): CellView['align'] => (numericTypes.has(type) ? 'end' : 'start');

export const isZeroText = (text: string): boolean => /^-?0(\.0*)?$/.test(text);

/** 12,34,567.5 for 1234567.500. */
export function qtyText(text: string): string {
  const sign = text.startsWith('-') ? '-' : '';
  const [whole = '', decimals = ''] = text.slice(sign.length).split('.');
  const fraction = decimals.replace(/0+$/, '');
  return `${sign}${groupIndian(whole)}${fraction && `.${fraction}`}`;
}

/** What was paid on an order beforehand is no mode, and would pass for cash. */
export const reportModeText = (mode: string, t: T): string => t(paidMode(mode).label);

/** "Cash, Current (UTR 42)": each part of a payment by its bank, or else by its mode. */
export const payTypesText = (list: unknown, t: T): string =>
  valueRecords(list)
    .map(({ mode, bank, reference }) => {
      const name = valueText(bank) || reportModeText(valueText(mode), t);
      return reference ? `${name} (${reference})` : name;
    })
    .join(', ');

/** The name of a statement's line: an account's own, or a fixed one. */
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

/** A value as its type shows it. What is not of its type shows as it came. */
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
