export default {
  settingsGroupDesc_barcode: 'आपके लेबल पर क्या छपे',
};
