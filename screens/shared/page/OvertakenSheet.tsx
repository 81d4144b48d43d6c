import { type ReactNode, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { useInFront } from '@/core/navigation/inFront';
import type { Overtaken } from '@/features/shared/editing/overtaken';
import { useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { SideBySide } from '@/ui/page/SideBySide';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';

interface OvertakenSheetProps {
  /** Null keeps the sheet closed. */
  readonly overtaken: Overtaken | null;
  /** Shows the stored record. Rendered only once the user asks to see it. */
  readonly children: ReactNode;
}

function OpenSheet({ overtaken: { keepTyped, openAfresh }, children }: OvertakenSheetProps & { overtaken: Overtaken }) {
  const t = useT();
  const [showsStored, setShowsStored] = useState(false);
  const openLatest = useAction(openAfresh);
  const footer = (
    <SideBySide>
      <Button variant="secondary" label={t('items_keepEditing')} onPress={keepTyped} />
      <Button label={t('overtaken_afresh')} busy={openLatest.busy} onPress={() => void openLatest.run()} />
    </SideBySide>
  );
  return (
    // Hidden while another screen is in front: the stored record can contain links, and the sheet would cover the
    // screen that they open.
    <Sheet open={useInFront()} snackbar title={t('overtaken_title')} footer={footer} onClose={keepTyped}>
      <Text>{t('overtaken_body')}</Text>
      {showsStored ? (
        children
      ) : (
        <Button variant="secondary" icon="eye" label={t('overtaken_see')} onPress={() => setShowsStored(true)} />
      )}
    </Sheet>
  );
}

/**
 * Shown after a save was refused because the stored data has changed since the form was opened, e.g. on another device.
 * Offers to keep editing or to open the latest version.
 */
export function OvertakenSheet({ overtaken, children }: OvertakenSheetProps) {
  return overtaken && <OpenSheet overtaken={overtaken}>{children}</OpenSheet>;
}
