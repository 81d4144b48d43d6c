export default {
  dp_monthsShort: 'जन,फ़र,मार्च,अप्रै,मई,जून,जुल,अग,सित,अक्टू,नव,दिस',
  dp_nextMonth: 'अगला महीना',
  dp_nextYear: 'अगला साल',
  dp_open: '{label}: कैलेंडर से चुनें',
  dp_prevMonth: 'पिछला महीना',
  dp_prevYear: 'पिछला साल',
  dp_weekdays: 'सो,मं,बु,गु,शु,श,र',
};
