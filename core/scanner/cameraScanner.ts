import { useEffect, useRef, useState } from 'react';
import { usePlatform } from '../app/accessors';
import type { PlatformScanner, ScannerPermission } from '../device/platform';
import { SCAN_FORMATS, scanDeduper, scannerView, shouldAskPermission } from './scanner';

/** Whether the device has a camera that can scan codes. False until the device has answered. */
export function useScannerAvailable(): boolean {
  const { scanner } = usePlatform();
  const [available, setAvailable] = useState(false);
  useEffect(() => {
    let isCurrent = true;
    const answer = (yes: boolean) => isCurrent && setAvailable(yes);
    scanner?.isAvailable().then(answer, () => answer(false));
    return () => {
      isCurrent = false;
    };
  }, [scanner]);
  return available;
}

type ScanMode = 'single' | 'continuous';

/** False means that the screen refused the code. */
// biome-ignore lint/suspicious/noConfusingVoidType: a screen that takes every code has nothing to say
type ScanAnswer = boolean | void;

export interface CameraScannerOptions {
  readonly open: boolean;
  /** "single" reports one code and closes the camera. */
  readonly mode: ScanMode;
  readonly onScan: (code: string) => ScanAnswer | Promise<ScanAnswer>;
  readonly onClose: () => void;
}

export interface ScannedCode {
  readonly value: string;
  readonly ok: boolean;
}

interface Answers {
  readonly available: boolean | null;
  readonly permission: ScannerPermission | null;
}

async function prepare(scanner: PlatformScanner): Promise<Answers> {
  if (!(await scanner.isAvailable())) return { available: false, permission: null };
  const permission = await scanner.permission();
  return {
    available: true,
    permission: shouldAskPermission(permission) ? await scanner.requestPermission() : permission,
  };
}

export function useCameraScanner(options: CameraScannerOptions) {
  const { open, mode } = options;
  const platform = usePlatform();
  const { scanner } = platform;
  const [{ available, permission }, setAnswers] = useState<Answers>({ available: null, permission: null });
  const [torch, setTorch] = useState(false);
  const [values, setValues] = useState<readonly ScannedCode[]>([]);
  const [deduper] = useState(scanDeduper);
  const hasScanned = useRef(false);
  // The options of the latest render. Several codes can arrive between two renders, and each must be given to the
  // latest handlers.
  const latest = useRef(options);
  latest.current = options;

  useEffect(() => {
    if (!open) return;
    let isCurrent = true;
    setTorch(false);
    setValues([]);
    setAnswers((last) => ({ ...last, permission: null }));
    deduper.reset();
    hasScanned.current = false;
    const none: Answers = { available: false, permission: null };
    const settle = (answers: Answers) => isCurrent && setAnswers(answers);
    if (scanner) prepare(scanner).then(settle, () => settle(none));
    else settle(none);
    return () => {
      isCurrent = false;
    };
  }, [open, scanner, deduper]);

  function close() {
    setTorch(false);
    latest.current.onClose();
  }

  async function answerTo(code: string): Promise<boolean> {
    try {
      return (await latest.current.onScan(code)) !== false;
    } catch {
      return false;
    }
  }

  async function handle(reported: string) {
    if (hasScanned.current || !deduper.accept(reported, Date.now())) return;
    const value = reported.trim();
    scanner?.feedback();
    if (latest.current.mode === 'single') {
      hasScanned.current = true;
      await answerTo(value);
      // If the user has closed the camera and opened it again while `onScan` was running, the camera stays open.
      if (hasScanned.current && latest.current.open) close();
    } else {
      const ok = await answerTo(value);
      setValues((codes) => [{ value, ok }, ...codes]);
    }
  }

  async function askAgain() {
    if (!scanner) return;
    const answer = await scanner.requestPermission();
    setAnswers((last) => ({ ...last, permission: answer }));
  }

  return {
    view: scannerView(available, permission),
    mode,
    formats: SCAN_FORMATS,
    torch,
    toggleTorch: () => setTorch((on) => !on),
    values,
    handle,
    close,
    canAskAgain: permission?.status === 'denied' && permission.canAskAgain,
    askAgain,
    openSettings: platform.openSettings && (() => void platform.openSettings?.()),
  };
}
