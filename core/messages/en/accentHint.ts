export default {
  accentHint_kari: 'Charcoal teal',
  accentHint_kungumam: 'Saffron',
  accentHint_manjal: 'Turmeric',
  accentHint_vaanam: 'Trust blue',
  accentHint_vayal: 'Harvest green',
} as const;
