import { type ReactNode, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { SideBySide } from '@/ui/page/SideBySide';
import { Wrap } from '@/ui/page/Wrap';
import { Sheet } from '@/ui/sheets/Sheet';

export type SaveAnywayAnswer = (save: boolean, stopAsking: boolean) => void;

interface SaveAnywaySheetProps {
  readonly title: string;
  /** Label of the option to stop asking. Without it, the question can't be turned off. */
  readonly stopAskingLabel?: string;
  readonly onAnswer: SaveAnywayAnswer;
  /** Whether saving is probably a mistake. The highlighted button then goes back instead of saving. */
  readonly unwise?: boolean;
  readonly children?: ReactNode;
}

/** Warns before a save, and asks whether to save anyway. */
export function SaveAnywaySheet({ title, stopAskingLabel, onAnswer, unwise = false, children }: SaveAnywaySheetProps) {
  const t = useT();
  const [stop, setStop] = useState(false);
  const footer = (
    <SideBySide>
      <Button
        variant={unwise ? 'primary' : 'secondary'}
        label={t('stk_lowStockNo')}
        onPress={() => onAnswer(false, stop)}
      />
      <Button
        variant={unwise ? 'secondary' : 'primary'}
        label={t('stk_lowStockYes')}
        onPress={() => onAnswer(true, stop)}
      />
    </SideBySide>
  );
  return (
    <Sheet open title={title} footer={footer} onClose={() => onAnswer(false, false)}>
      {children}
      {stopAskingLabel && (
        <Wrap>
          <Chip on={stop} icon={stop ? 'check' : undefined} label={stopAskingLabel} onPress={() => setStop(!stop)} />
        </Wrap>
      )}
    </Sheet>
  );
}
