export default {
  accentHint_kari: 'गहरा स्लेटी',
  accentHint_kungumam: 'केसरिया',
  accentHint_manjal: 'हल्दी',
  accentHint_vaanam: 'आसमानी नीला',
  accentHint_vayal: 'फसल का हरा',
};
