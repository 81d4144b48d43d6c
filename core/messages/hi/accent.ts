export default {
  accent_kari: 'करी',
  accent_kungumam: 'कुंगुमम',
  accent_manjal: 'मंजल',
  accent_vaanam: 'वानम',
  accent_vayal: 'वयल',
};
