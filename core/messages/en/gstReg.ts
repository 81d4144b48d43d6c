export default {
  gstReg_composition: 'Composition',
  gstReg_regular: 'Regular',
  gstReg_unregistered: 'Unregistered',
} as const;
