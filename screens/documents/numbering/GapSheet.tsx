import { useT } from '@/core/messages/useT';
import type { NumberGap } from '@/features/documents/numbering/numberTake';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

export interface GapSheetProps {
  readonly gap: NumberGap | null;
  readonly onAnswer: (go: boolean) => void;
}

/** Asks before a typed number leaves a gap, e.g. 50 after 43. The numbers in between would stay unused. */
export function GapSheet({ gap, onAnswer }: GapSheetProps) {
  const t = useT();
  if (!gap) return null;
  const { from, to } = gap;
  return (
    <ConfirmSheet
      open
      title={t('num_gapTitle')}
      body={from === to ? t('num_gapBodyOne', { from }) : t('num_gapBody', { from, to })}
      confirmLabel={t('num_gapContinue')}
      onConfirm={() => onAnswer(true)}
      onClose={() => onAnswer(false)}
    />
  );
}
