/*
 * Keeps the state of a date field's calendar and derives from it what is shown. The focused date
 * is the only state: null means closed, and keys and page turns replace it. Picking reports the
 * date through `onPick` and closes the calendar; the field's value stays with the caller.
 */
import { useState } from 'react';
import { useT } from '../messages/useT';
import {
  addMonths,
  type CalendarCell,
  dayCells,
  monthCells,
  moveFocus,
  type PickerMode,
  parseIsoDate,
  pickedIso,
  todayIso,
} from './calendar';

interface DatePickerOptions {
  readonly mode: PickerMode;
  /** The field's date as YYYY-MM-DD. Any other text counts as no date. */
  readonly value: string | null;
  readonly onPick: (iso: string) => void;
}

export interface DatePicker {
  readonly mode: PickerMode;
  readonly open: boolean;
  readonly title: string;
  readonly weekdays: readonly string[];
  readonly cells: readonly (CalendarCell | null)[];
  readonly focus: string;
  readonly prevLabel: string;
  readonly nextLabel: string;
  setOpen(open: boolean): void;
  prev(): void;
  next(): void;
  /** Returns whether the key did something. */
  key(name: string): boolean;
  pick(iso: string): void;
}

/** The state of the calendar that a date field opens. */
export function useDatePicker({ mode, value, onPick }: DatePickerOptions): DatePicker {
  const t = useT();
  /** The focused date. Null while the calendar is closed. */
  const [focused, setFocused] = useState<string | null>(null);

  const today = todayIso();
  // In month mode, 2026-03-17 becomes 2026-03-01, the form in which months are stored.
  const picked = parseIsoDate(value ?? '') ? pickedIso(mode, value ?? '') : null;
  const start = picked ?? pickedIso(mode, today);
  // Set even while the calendar is closed, so the title and cells can be computed on every render.
  const focus = focused ?? start;
  // The names must run from January on, since the title takes month 03 from index 2.
  const monthNames = t('report_monthNames').split(',');
  const byDay = mode === 'day';
  const [year = '', month = ''] = focus.split('-');

  // A page is one month of days, or one year of months. From 31 January the next page focuses the
  // last day of February, and going back then does not return to the 31st.
  const turnPages = (pages: number) => setFocused(addMonths(focus, byDay ? pages : 12 * pages));
  function pick(iso: string) {
    onPick(pickedIso(mode, iso));
    setFocused(null);
  }

  return {
    mode,
    open: focused !== null,
    title: byDay ? `${monthNames[Number(month) - 1]} ${year}` : year,
    weekdays: byDay ? t('dp_weekdays').split(',') : [],
    cells: byDay ? dayCells(focus, picked, today) : monthCells(focus, picked, today, monthNames),
    focus,
    prevLabel: t(byDay ? 'dp_prevMonth' : 'dp_prevYear'),
    nextLabel: t(byDay ? 'dp_nextMonth' : 'dp_nextYear'),
    // Opening starts from the picked date or today, not from where the focus was last.
    setOpen: (open) => setFocused(open ? start : null),
    prev: () => turnPages(-1),
    next: () => turnPages(1),
    key(name) {
      if (name === 'Enter' || name === ' ') {
        pick(focus);
        return true;
      }
      const next = moveFocus(mode, focus, name);
      if (next !== null) setFocused(next);
      return next !== null;
    },
    pick,
  };
}
