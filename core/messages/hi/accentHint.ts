export default {
  accentHint_kari: 'TODO',
  accentHint_kungumam: 'TODO',
  accentHint_manjal: 'TODO',
  accentHint_vaanam: 'TODO',
  accentHint_vayal: 'TODO',
};
