import { isoDate } from '@/core/calendar/calendar';
import { partyTxnTime } from '../parties/partyTransactions';
import { dmyDate } from './dmyDate';

/** A stored time in the device's time zone, e.g. "31/03/2025, 05:07 PM". Empty if it is missing or invalid. */
export function momentText(moment: string | null): string {
  const at = new Date(moment ?? '');
  if (moment === null || Number.isNaN(at.getTime())) return '';
  return `${dmyDate(isoDate(at))}, ${partyTxnTime({ time: '', createdAt: moment })}`;
}
