export default {
  editorTabs_newChallan: 'नया चालान {n}',
  editorTabs_newCreditNote: 'नया क्रेडिट नोट {n}',
  editorTabs_newDebitNote: 'नया डेबिट नोट {n}',
  editorTabs_newEstimate: 'नया एस्टीमेट {n}',
  editorTabs_newExpense: 'नया खर्च {n}',
  editorTabs_newProforma: 'नया प्रोफ़ॉर्मा {n}',
  editorTabs_newPurchase: 'नई खरीद {n}',
  editorTabs_newPurchaseOrder: 'नया परचेज़ ऑर्डर {n}',
  editorTabs_newSale: 'नई बिक्री {n}',
  editorTabs_newSaleOrder: 'नया सेल ऑर्डर {n}',
};
