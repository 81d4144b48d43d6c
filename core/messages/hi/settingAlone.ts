export default {
  settingAlone_roundOffTo: 'कितने रुपये तक राउंड ऑफ़ करें',
};
