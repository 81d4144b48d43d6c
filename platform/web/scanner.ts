import type { PlatformScanner, ScannerPermission } from '@/core/device/platform';
import { permissionState } from './permissionState';

const FEEDBACK_MS = 40;

async function permission(): Promise<ScannerPermission> {
  const state = await permissionState('camera');
  return { status: state === 'prompt' ? 'undetermined' : state, canAskAgain: state !== 'denied' };
}

export const webScanner: PlatformScanner = {
  async isAvailable() {
    const devices = await navigator.mediaDevices.enumerateDevices();
    return devices.some(({ kind }) => kind === 'videoinput');
  },
  permission,
  async requestPermission() {
    try {
      const media = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } });
      for (const track of media.getTracks()) track.stop();
      return { status: 'granted', canAskAgain: true };
    } catch (error) {
      // Other errors are no refusal by the user, e.g. if the camera is in use.
      if ((error as Error).name !== 'NotAllowedError') throw error;
      return { status: 'denied', canAskAgain: (await permission()).canAskAgain };
    }
  },
  feedback: () => void navigator.vibrate?.(FEEDBACK_MS),
};
