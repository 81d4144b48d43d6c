import type { ReactNode } from 'react';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { SideBySide } from '@/ui/page/SideBySide';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';

export interface CancelSheetProps {
  readonly cancel: {
    readonly open: boolean;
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
  /** Shown between the explanation of what cancelling does and the text box for the reason. */
  readonly children?: ReactNode;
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
  children,
}: CancelSheetProps) {
  const t = useT();
  const { open, notice, reason, setReason, reasonMax, busy, failed, close } = cancel;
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
    <Sheet open={open} title={title} footer={footer} busy={busy} onClose={close}>
      <Text variant="muted">{t(notice)}</Text>
      {children}
      <FieldWithHelp label={t('sales_cancelReason')} help={t(help)} error={failed ? t(failed) : undefined} required>
        <Input autoFocus multiline maxLength={reasonMax} value={reason} onChangeText={setReason} />
      </FieldWithHelp>
    </Sheet>
  );
}
