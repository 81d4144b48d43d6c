export default {
  dp_nextMonth: 'TODO',
  dp_nextYear: 'TODO',
  dp_open: 'TODO',
  dp_prevMonth: 'TODO',
  dp_prevYear: 'TODO',
  dp_weekdays: 'Mo,Tu,We,Th,Fr,Sa,Su',
} as const;
