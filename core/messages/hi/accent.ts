export default {
  accent_kari: 'TODO',
  accent_kungumam: 'TODO',
  accent_manjal: 'TODO',
  accent_vaanam: 'TODO',
  accent_vayal: 'TODO',
};
