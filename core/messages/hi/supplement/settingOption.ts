export default {
  settingOption_label: 'लेबल प्रिंटर',
  settingOption_label_printing: 'लेबल प्रिंटिंग',
  settingOption_local_language: 'अपनी भाषा में',
  settingOption_regular: 'सामान्य प्रिंटर',
  settingOption_text_printing: 'टेक्स्ट प्रिंटिंग',
  settingOption_theme1: 'डिज़ाइन 1',
  settingOption_theme2: 'डिज़ाइन 2',
  settingOption_theme3: 'डिज़ाइन 3',
  settingOption_theme4: 'डिज़ाइन 4',
  settingOption_theme5: 'डिज़ाइन 5',
};
