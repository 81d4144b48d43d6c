export default {
  accent_kari: 'Kari',
  accent_kungumam: 'Kungumam',
  accent_manjal: 'Manjal',
  accent_vaanam: 'Vaanam',
  accent_vayal: 'Vayal',
};
