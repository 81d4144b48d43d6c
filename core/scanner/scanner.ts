import type { ScannerPermission } from '../device/platform';

export const SCAN_FORMATS = ['ean13', 'ean8', 'upc_a', 'upc_e', 'code128', 'code39', 'qr', 'datamatrix'] as const;

/** A code has to be out of sight for this long before it counts again. */
export const SCAN_REPEAT_MS = 1500;

/** A camera reports what it sees many times a second; this tells which sightings are new. */
export function scanDeduper(windowMs = SCAN_REPEAT_MS) {
  let last = '';
  let seenAt = Number.NEGATIVE_INFINITY;
  return {
    accept(code: string, now: number): boolean {
      const text = code.trim();
      if (!text) return false;
      const repeated = text === last && now - seenAt < windowMs;
      last = text;
      seenAt = now;
      return !repeated;
    },
    reset() {
      last = '';
      seenAt = Number.NEGATIVE_INFINITY;
    },
  };
}

type ScannerView = 'checking' | 'camera' | 'denied' | 'unavailable';

/** What to show; null stands for an answer that has not come yet. */
export function scannerView(available: boolean | null, permission: ScannerPermission | null): ScannerView {
  if (available === false) return 'unavailable';
  if (available === null || !permission) return 'checking';
  if (permission.status === 'granted') return 'camera';
  return permission.status === 'denied' ? 'denied' : 'checking';
}

export const shouldAskPermission = ({ status, canAskAgain }: ScannerPermission): boolean =>
  status === 'undetermined' && canAskAgain;
