import { useT } from '@/core/messages/useT';
import type { NumberGap } from '@/features/documents/numbering/numberTake';
import { Button } from '@/ui/controls/Button';
import { SideBySide } from '@/ui/page/SideBySide';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';

export interface GapSheetProps {
  readonly gap: NumberGap | null;
  readonly onAnswer: (go: boolean) => void;
}

/** Asks before a typed number leaves others unused. */
export function GapSheet({ gap, onAnswer }: GapSheetProps) {
  const t = useT();
  if (!gap) return null;
  const { from, to } = gap;
  return (
    <Sheet
      open
      title={t('num_gapTitle')}
      onClose={() => onAnswer(false)}
      footer={
        <SideBySide>
          <Button variant="secondary" label={t('cancel')} onPress={() => onAnswer(false)} />
          <Button label={t('num_gapContinue')} onPress={() => onAnswer(true)} />
        </SideBySide>
      }
    >
      <Text>{from === to ? t('num_gapBodyOne', { from }) : t('num_gapBody', { from, to })}</Text>
    </Sheet>
  );
}
