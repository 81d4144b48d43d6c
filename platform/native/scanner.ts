import { Vibration } from 'react-native';
import type { PlatformScanner, ScannerPermission } from '@/core/device/platform';

const FEEDBACK_MS = 40;

// The camera library is loaded when it is first needed, not at the start of the app.
const loadCamera = () => import('expo-camera');

interface CameraPermission {
  readonly granted: boolean;
  readonly status: string;
  readonly canAskAgain: boolean;
}

function toPermission({ granted, status, canAskAgain }: CameraPermission): ScannerPermission {
  const undecided = status === 'undetermined' ? status : 'denied';
  return { status: granted ? 'granted' : undecided, canAskAgain };
}

export const nativeScanner: PlatformScanner = {
  async isAvailable() {
    try {
      const { CameraView } = await loadCamera();
      return await CameraView.isAvailableAsync();
    } catch {
      // Assumes that a phone has a camera, because the camera library cannot check this on phones.
      return true;
    }
  },
  permission: async () => toPermission(await (await loadCamera()).Camera.getCameraPermissionsAsync()),
  requestPermission: async () => toPermission(await (await loadCamera()).Camera.requestCameraPermissionsAsync()),
  feedback: () => Vibration.vibrate(FEEDBACK_MS),
};
