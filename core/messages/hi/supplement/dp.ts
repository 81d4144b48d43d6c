export default {
  dp_nextMonth: 'अगला महीना',
  dp_nextYear: 'अगला साल',
  dp_open: '{label}: कैलेंडर से चुनें',
  dp_prevMonth: 'पिछला महीना',
  dp_prevYear: 'पिछला साल',
  dp_weekdays: 'सो,मं,बु,गु,शु,श,र',
};
