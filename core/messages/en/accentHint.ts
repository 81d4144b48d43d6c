export default {
  accentHint_kari: 'TODO',
  accentHint_kungumam: 'TODO',
  accentHint_manjal: 'TODO',
  accentHint_vaanam: 'Trust blue',
  accentHint_vayal: 'TODO',
} as const;
