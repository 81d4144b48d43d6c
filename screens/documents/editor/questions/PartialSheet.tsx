import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { SideBySide } from '@/ui/page/SideBySide';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';

export interface PartialSheetProps {
  readonly open: boolean;
  readonly onKeep: () => void;
  readonly onNormal: () => void;
  readonly onClose: () => void;
}

/** Asks whether an order that is billed only in part stays open. */
export function PartialSheet({ open, onKeep, onNormal, onClose }: PartialSheetProps) {
  const t = useT();
  const footer = (
    <SideBySide>
      <Button variant="secondary" label={t('src_partialKeep')} onPress={onKeep} />
      <Button label={t('src_partialNormal')} onPress={onNormal} />
    </SideBySide>
  );
  return (
    <Sheet open={open} title={t('src_partialTitle')} footer={footer} onClose={onClose}>
      <Text>{t('src_partialBody')}</Text>
      <Text variant="muted">{t('src_partialNote')}</Text>
    </Sheet>
  );
}
