// The ".ts" is needed: `app.config.ts` imports this file in plain Node, which doesn't add file extensions.
import { defineProduct } from './manifest.ts';

const APP_ID = 'app.kelvara';
const CAMERA = 'Kelvara uses the camera to scan barcodes and serial numbers, and to take photos of your items.';
const MICROPHONE = 'Ask your reports by voice.';
const SPLASH = { image: './assets/adaptive-icon.png', imageWidth: 180, resizeMode: 'contain' };

export const kelvara = defineProduct({
  id: 'kelvara',
  name: 'Kelvara',
  ids: { bundle: APP_ID, android: APP_ID, desktopAppId: APP_ID },
  app: {
    displayName: 'Kelvara',
    scheme: 'garvel',
    icon: './assets/icon.png',
    android: {
      adaptiveIcon: './assets/adaptive-icon.png',
      adaptiveIconBackgroundColor: '#FFFFFF',
      permissions: [
        'android.permission.BLUETOOTH_CONNECT',
        'android.permission.BLUETOOTH_SCAN',
        'android.permission.INTERNET',
        'android.permission.CAMERA',
        'android.permission.RECORD_AUDIO',
      ],
    },
    buildPlugins: [
      [
        'expo-image-picker',
        {
          cameraPermission: CAMERA,
          photosPermission: 'Choose photos of your items.',
          microphonePermission: MICROPHONE,
        },
      ],
      [
        'expo-camera',
        {
          cameraPermission: CAMERA,
          microphonePermission: MICROPHONE,
          recordAudioAndroid: false,
          barcodeScannerEnabled: true,
        },
      ],
      [
        'expo-audio',
        {
          microphonePermission: MICROPHONE,
          recordAudioAndroid: true,
          enableBackgroundRecording: false,
          enableBackgroundPlayback: false,
        },
      ],
      ['expo-build-properties', {}],
      [
        'react-native-ble-plx',
        {
          isBackgroundEnabled: false,
          neverForLocation: true,
          bluetoothAlwaysPermission: 'Print receipts on a Bluetooth printer.',
        },
      ],
      [
        'expo-splash-screen',
        { ...SPLASH, backgroundColor: '#FFFFFF', dark: { ...SPLASH, backgroundColor: '#0F1216' } },
      ],
    ],
    desktop: { appId: APP_ID, productName: 'Kelvara' },
  },
  modules: ['billing'],
  nav: [
    'dashboard',
    'sales',
    'purchases',
    'parties',
    'items',
    'reports',
    'cashbank',
    'accounting',
    'rejections',
    'activity',
    'users',
    'settings',
  ],
  phoneBar: ['dashboard', 'sales', 'parties', 'items'],
});
