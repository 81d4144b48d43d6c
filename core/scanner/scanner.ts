import type { ScannerPermission } from '../device/platform';

export const SCAN_FORMATS = ['ean13', 'ean8', 'upc_a', 'upc_e', 'code128', 'code39', 'qr', 'datamatrix'] as const;

/**
 * A code must be out of the camera's view for this long before it is accepted again, unless another code was scanned in
 * between.
 */
export const SCAN_REPEAT_MS = 1500;

/** Accepts a code once while it is in the camera's view, although the camera reports it many times a second. */
export function scanDeduper(windowMs = SCAN_REPEAT_MS) {
  let lastCode = '';
  let seenAt = Number.NEGATIVE_INFINITY;
  return {
    accept(code: string, now: number): boolean {
      const text = code.trim();
      if (!text) return false;
      const repeated = text === lastCode && now - seenAt < windowMs;
      lastCode = text;
      seenAt = now;
      return !repeated;
    },
    reset() {
      lastCode = '';
      seenAt = Number.NEGATIVE_INFINITY;
    },
  };
}

type ScannerView = 'checking' | 'camera' | 'denied' | 'unavailable';

/** Decides what the scanner shows. Null means that the answer has not arrived yet. */
export function scannerView(available: boolean | null, permission: ScannerPermission | null): ScannerView {
  if (available === false) return 'unavailable';
  if (available === null || !permission) return 'checking';
  if (permission.status === 'granted') return 'camera';
  return permission.status === 'denied' ? 'denied' : 'checking';
}

export const shouldAskPermission = ({ status, canAskAgain }: ScannerPermission): boolean =>
  status === 'undetermined' && canAskAgain;
