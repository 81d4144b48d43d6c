export default {
  nav_barcodeGenerator: 'बारकोड बनाएँ',
};
