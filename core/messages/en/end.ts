export default {
  end_addedBack: 'The {amount} added on {date} will be taken out of {accounts}.',
  end_andMore: '{names} and {more} more',
  end_notGotBack:
    "If you paid this money and don't get it back, either enter it {kind, select, credit_note {on a new return} expense {as a new expense} other {on a new bill}} or {how, select, party {enter a new payment-out of the same day} cash {subtract it with “Adjust Cash” in Cash & Bank} bank {subtract it with “Adjust Bank Balance” in Cash & Bank} other {subtract it with “Adjust Cash” and “Adjust Bank Balance” in Cash & Bank}}.",
  end_notReturned:
    'If you keep this money, either enter it on a new {kind, select, debit_note {return} other {bill}} or {how, select, party {enter a new payment-in of the same day} cash {add it with “Adjust Cash” in Cash & Bank} bank {add it with “Adjust Bank Balance” in Cash & Bank} other {add it with “Adjust Cash” and “Adjust Bank Balance” in Cash & Bank}}.',
  end_openingBalance: 'Its opening balance of {amount} ({date}) will be taken out of your books.',
  end_ownDiscount: 'The discount of {amount} on this payment will be removed, too.',
  end_paidBack:
    "The {amount} paid on {date} will be put back into {accounts}{party, select, yes { and taken out of the party's account} other {}}.",
  end_pointsBelowZero: 'The party will then have {points} points.',
  end_pointsGivenBack: 'The party gets back {points} loyalty points.',
  end_pointsTaken: 'The party loses {points} loyalty points.',
  end_receivedBack:
    "The {amount} received on {date} will be taken out of {accounts}{party, select, yes { and the party's account} other {}}.",
  end_reducedBack: 'The {amount} subtracted on {date} will be put back into {accounts}.',
  end_staysClosed:
    '{documents} {count, plural, one {stays} other {stay}} closed. To bill {count, plural, one {it} other {them}} again, duplicate {count, plural, one {it} other {them}} first.',
  end_staysClosedOff:
    '{documents} {count, plural, one {stays} other {stay}} closed. To bill these goods again, make a new bill.',
  end_transferBack: 'The {amount} transferred on {date} will go back from {from} to {to}.',
} as const;
