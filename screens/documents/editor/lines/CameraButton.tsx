import { useRef, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { useScannerAvailable } from '@/core/scanner/cameraScanner';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { Button } from '@/ui/controls/Button';
import { CameraScanner } from '@/ui/scanner/CameraScanner';
import { snackbar } from '@/ui/sheets/snackbar';

export interface CameraButtonProps {
  readonly title: string;
  /** Only the camera's picture, to stand beside a box. */
  readonly compact?: boolean;
  readonly scan: DocumentEditor['batchSerial']['scan'];
  /** The camera was closed, and has put something on the bill. */
  readonly onAdded: () => void;
}

/** Adds what the camera reads, one code after another. A device without a camera shows nothing. */
export function CameraButton({ title, compact = false, scan, onAdded }: CameraButtonProps) {
  const t = useT();
  const available = useScannerAvailable();
  const [open, setOpen] = useState(false);
  const count = useRef(0);
  if (!available) return null;

  async function take(code: string) {
    const { added } = await scan(code);
    count.current += added;
    return added > 0;
  }

  function close() {
    setOpen(false);
    if (count.current === 0) return;
    snackbar.show(t('bs_scanAdded', { count: count.current }), { tone: 'success' });
    onAdded();
  }

  return (
    <>
      <Button
        variant="soft"
        icon="camera"
        label={compact ? undefined : t('scan_camera')}
        accessibilityLabel={t('scan_camera')}
        onPress={() => {
          count.current = 0;
          setOpen(true);
        }}
      />
      <CameraScanner open={open} mode="continuous" title={title} onScan={take} onClose={close} />
    </>
  );
}
