export default {
  prefixType_challan: 'डिलीवरी चालान',
  prefixType_creditNote: 'क्रेडिट नोट',
  prefixType_estimate: 'एस्टीमेट',
  prefixType_paymentIn: 'पेमेंट-इन',
  prefixType_proforma: 'प्रोफ़ॉर्मा इनवॉइस',
  prefixType_purchaseOrder: 'परचेज़ ऑर्डर',
  prefixType_sale: 'बिक्री',
  prefixType_saleOrder: 'सेल ऑर्डर',
};
