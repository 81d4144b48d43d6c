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
  /** What is stored now. It is read only once the user wants to see it. */
  readonly children: ReactNode;
}

function OpenSheet({ overtaken: { keepTyped, openAfresh }, children }: OvertakenSheetProps & { overtaken: Overtaken }) {
  const t = useT();
  const [seen, setSeen] = useState(false);
  const afresh = useAction(openAfresh);
  const footer = (
    <SideBySide>
      <Button variant="secondary" label={t('items_keepEditing')} onPress={keepTyped} />
      <Button label={t('overtaken_afresh')} busy={afresh.busy} onPress={() => void afresh.run()} />
    </SideBySide>
  );
  return (
    // A link in what is stored leads to another screen, which the sheet must not cover.
    <Sheet open={useInFront()} snackbar title={t('overtaken_title')} footer={footer} onClose={keepTyped}>
      <Text>{t('overtaken_body')}</Text>
      {seen ? (
        children
      ) : (
        <Button variant="secondary" icon="eye" label={t('overtaken_see')} onPress={() => setSeen(true)} />
      )}
    </Sheet>
  );
}

/** Asks what to do after a save that would have taken back what another device has changed meanwhile. */
export function OvertakenSheet({ overtaken, children }: OvertakenSheetProps) {
  return overtaken && <OpenSheet overtaken={overtaken}>{children}</OpenSheet>;
}
