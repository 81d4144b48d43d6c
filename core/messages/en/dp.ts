export default {
  dp_monthsShort: 'JAN,FEB,MAR,APR,MAY,JUN,JUL,AUG,SEPT,OCT,NOV,DEC',
  dp_nextMonth: 'Next month',
  dp_nextYear: 'Next year',
  dp_open: 'Choose {label} from a calendar',
  dp_prevMonth: 'Previous month',
  dp_prevYear: 'Previous year',
  dp_weekdays: 'Mo,Tu,We,Th,Fr,Sa,Su',
} as const;
