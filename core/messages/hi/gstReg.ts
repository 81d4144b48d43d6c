export default {
  gstReg_composition: 'TODO',
  gstReg_regular: 'TODO',
  gstReg_unregistered: 'TODO',
};
