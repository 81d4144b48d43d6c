import { expect, test } from 'vitest';
import { codeScanner } from './codeScanner';
import { insertedText, type ScanBurst, scanKey, scannedCode } from './scanBurst';
import { scanDeduper, scannerView, shouldAskPermission } from './scanner';

const sightings = (...seen: [code: string, at: number][]) => {
  const { accept } = scanDeduper();
  return seen.map(([code, at]) => accept(code, at));
};

test("a code is accepted again only after it was out of the camera's view for a while", () => {
  expect(sightings(['A', 0], ['A', 1000], ['A', 2000], ['A', 3500])).toEqual([true, false, false, true]);
  expect(sightings(['A', 0], ['B', 10], [' A ', 20], ['A', 30], ['  ', 40])).toEqual([true, true, true, false, false]);
  const { accept, reset } = scanDeduper();
  accept('A', 0);
  reset();
  expect(accept('A', 1)).toBe(true);
});

test('the camera is shown if it exists and is allowed', () => {
  const granted = { status: 'granted', canAskAgain: true } as const;
  const denied = { status: 'denied', canAskAgain: false } as const;
  const undetermined = { status: 'undetermined', canAskAgain: false } as const;
  expect([
    scannerView(false, granted),
    scannerView(null, granted),
    scannerView(true, null),
    scannerView(true, granted),
    scannerView(true, denied),
    scannerView(true, undetermined),
  ]).toEqual(['unavailable', 'checking', 'checking', 'camera', 'denied', 'checking']);
  expect([denied, undetermined, { ...undetermined, canAskAgain: true }].map(shouldAskPermission)).toEqual([
    false,
    false,
    true,
  ]);
});

test('only four or more keys in quick succession are a scan', () => {
  const typed = (keys: Record<number, string>) =>
    Object.entries(keys).reduce<ScanBurst | null>((burst, [at, chars]) => scanKey(burst, chars, Number(at), at), null);
  const scan = typed({ 0: '12', 30: '34', 70: '5' });
  expect([scannedCode(scan, 100), scannedCode(scan, 130), scan?.before]).toEqual(['12345', null, '0']);
  expect(scannedCode(typed({ 0: '12', 51: '345' }), 60)).toBeNull();
});

test('a scanner with pauses of about 50 ms is recognized by its long barcodes, and a fast typist is not', () => {
  const taken: string[] = [];
  const scanner = codeScanner((code) => taken.push(code));
  const gaps = [50, 56, 47];
  for (const text of ['89010123', '8901030895566', 'Ramesh Kumar', '12500', 'Shop 45, MG Road']) {
    let at = 0;
    for (const [n, char] of [...text].entries()) {
      scanner.typed({ text: char, at, sheet: null, restoreText: () => {} });
      at += gaps[n % gaps.length] ?? 0;
    }
    scanner.entered(at);
  }
  expect(taken).toEqual(['89010123', '8901030895566']);
});

test('the inserted text is found wherever it was inserted', () => {
  const boxes = [
    ['', '8'],
    ['1', '18'],
    ['1', '81'],
    ['1', '8'],
    ['11', '111'],
    ['pen', 'pe8n'],
    ['1', ''],
  ] as const;
  expect(boxes.map(([before, after]) => insertedText(before, after))).toEqual(['8', '8', '8', '8', '1', '8', '']);
});
