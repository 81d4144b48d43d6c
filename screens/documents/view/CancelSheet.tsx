import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { EndNotesRead } from '@/features/shared/editing/useEndNotes';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { SideBySide } from '@/ui/page/SideBySide';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';
import { EndNotes } from '../../shared/page/EndNotes';

export interface CancelSheetProps {
  readonly cancel: {
    readonly open: boolean;
    readonly effects: EndNotesRead;
    readonly notice: PlainMessageId;
    readonly reason: string;
    readonly setReason: (text: string) => void;
    readonly reasonMax: number;
    readonly busy: boolean;
    readonly failed: PlainMessageId | null;
    readonly close: () => void;
  };
  readonly title: string;
  /** Help text for the reason. */
  readonly help?: PlainMessageId;
  readonly confirmLabel: string;
  readonly onConfirm: () => void;
}

/**
 * Asks for the reason of a cancellation. If the cancellation is refused, the sheet stays open with the typed reason.
 */
export function CancelSheet({
  cancel,
  title,
  help = 'helpSale_cancelReason',
  confirmLabel,
  onConfirm,
}: CancelSheetProps) {
  const t = useT();
  const { open, effects, notice, reason, setReason, reasonMax, busy, failed, close } = cancel;
  const footer = (
    <SideBySide>
      <Button
        variant="danger"
        icon="ban"
        label={confirmLabel}
        busy={busy}
        disabled={!reason.trim()}
        onPress={onConfirm}
      />
    </SideBySide>
  );
  return (
    <Sheet open={open && !effects.isLoading} title={title} footer={footer} busy={busy} onClose={close}>
      <Text variant="muted">{t(notice)}</Text>
      <EndNotes effects={effects} />
      <FieldWithHelp label={t('sales_cancelReason')} help={t(help)} error={failed ? t(failed) : undefined} required>
        <Input autoFocus multiline maxLength={reasonMax} value={reason} onChangeText={setReason} />
      </FieldWithHelp>
    </Sheet>
  );
}
