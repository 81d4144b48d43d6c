export default {
  settingsGroup_barcode: 'बारकोड की सेटिंग',
};
