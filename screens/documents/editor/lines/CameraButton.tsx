import { useRef, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { useScannerAvailable } from '@/core/scanner/cameraScanner';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { Button } from '@/ui/controls/Button';
import { CameraScanner } from '@/ui/scanner/CameraScanner';
import { snackbar } from '@/ui/sheets/snackbar';

export interface CameraButtonProps {
  readonly title: string;
  /** Shows only the icon, e.g. beside a text box. */
  readonly compact?: boolean;
  readonly scan: DocumentEditor['batchSerial']['scan'];
  /** Called when the camera is closed, if it has added something to the bill. */
  readonly onAdded: () => void;
}

/**
 * Scans codes with the camera, one after another, and adds them to the bill. Renders nothing on a device without a
 * camera.
 */
export function CameraButton({ title, compact = false, scan, onAdded }: CameraButtonProps) {
  const t = useT();
  const available = useScannerAvailable();
  const [open, setOpen] = useState(false);
  const count = useRef(0);
  if (!available) return null;

  async function addScanned(code: string) {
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
      <CameraScanner open={open} mode="continuous" title={title} onScan={addScanned} onClose={close} />
    </>
  );
}
