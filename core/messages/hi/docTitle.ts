export default {
  docTitle_billOfSupply: 'बिल ऑफ़ सप्लाई',
  docTitle_challan: 'डिलीवरी चालान',
  docTitle_credit_note: 'क्रेडिट नोट',
  docTitle_debit_note: 'डेबिट नोट',
  docTitle_estimate: 'एस्टीमेट',
  docTitle_expense: 'खर्च',
  docTitle_proforma: 'प्रोफ़ॉर्मा इनवॉइस',
  docTitle_purchase: 'खरीद',
  docTitle_purchase_order: 'परचेज़ ऑर्डर',
  docTitle_sale: 'टैक्स इनवॉइस',
  docTitle_sale_order: 'सेल ऑर्डर',
};
