/*
 * Offers the ways to send a transfer and reports the chosen channel through `onShare`; the sending
 * itself is left to the caller.
 */
import { useT } from '@/core/messages/useT';
import type { TransferChannel } from '@/features/stock/transfers/useTransferShare';
import { ActionSheet } from '@/ui/sheets/ActionSheet';

interface TransferShareSheetProps {
  readonly open: boolean;
  readonly onClose: () => void;
  readonly onShare: (channel: TransferChannel) => void;
}

/**
 * `as const` keeps the channels and message ids as literal types, so a misspelt one fails to
 * compile where `onShare` or `t` receives it.
 */
const channels = [
  { channel: 'email', label: 'xferStock_shareEmail', icon: 'mail' },
  { channel: 'whatsapp', label: 'xferStock_shareWhatsapp', icon: 'phone' },
  { channel: 'sms', label: 'xferStock_shareSms', icon: 'contact' },
] as const;

export function TransferShareSheet({ open, onClose, onShare }: TransferShareSheetProps) {
  const t = useT();
  const actions = channels.map(({ channel, label, icon }) => ({
    label: t(label),
    icon,
    onPress: () => onShare(channel),
  }));
  return <ActionSheet open={open} title={t('xferStock_share')} actions={actions} onClose={onClose} />;
}
