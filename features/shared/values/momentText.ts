import { isoDate } from '@/core/calendar/calendar';
import { partyTxnTime } from '../parties/partyTransactions';
import { dmyDate } from './dmyDate';

/** A stored moment as the device's clock showed it: "31/03/2025, 05:07 PM". Empty for what is none. */
export function momentText(moment: string | null): string {
  const at = new Date(moment ?? '');
  if (moment === null || Number.isNaN(at.getTime())) return '';
  return `${dmyDate(isoDate(at))}, ${partyTxnTime({ time: '', createdAt: moment })}`;
}
