export default {
  gstReg_composition: 'कंपोज़िशन',
  gstReg_regular: 'रेगुलर',
  gstReg_unregistered: 'अनरजिस्टर्ड',
};
