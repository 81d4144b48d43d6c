export default {
  settings_devices: 'डिवाइस',
  settings_devicesDesc: 'बिना इंटरनेट बिल बनाना, और खोए हुए डिवाइस',
};
