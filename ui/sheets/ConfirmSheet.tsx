import type { ReactNode } from 'react';
import { useT } from '@/core/messages/useT';
import { Button } from '../controls/Button';
import { SideBySide } from '../page/SideBySide';
import { Note } from '../text/Note';
import { Text } from '../text/Text';
import { Sheet } from './Sheet';

interface ConfirmSheetProps {
  readonly open: boolean;
  readonly title: string;
  readonly body?: string;
  /** Drawn below the body, e.g. a list of the records concerned or a field for a reason. */
  readonly children?: ReactNode;
  readonly confirmLabel: string;
  readonly cancelLabel?: string;
  /** Colours the button red, e.g. for an action that cannot be undone. */
  readonly danger?: boolean;
  readonly busy?: boolean;
  /** Why the last attempt failed. */
  readonly error?: string | null;
  /** The sheet does not close itself, so that a refusal can be shown in it. Close it after success. */
  readonly onConfirm: () => void;
  readonly onClose: () => void;
}

export function ConfirmSheet(props: ConfirmSheetProps) {
  const { open, title, body, children, confirmLabel, cancelLabel, danger, busy, error, onConfirm, onClose } = props;
  const t = useT();
  const footer = (
    <SideBySide>
      <Button variant="secondary" label={cancelLabel ?? t('cancel')} disabled={busy} onPress={onClose} />
      <Button variant={danger ? 'danger' : 'primary'} label={confirmLabel} busy={busy} onPress={onConfirm} />
    </SideBySide>
  );
  return (
    <Sheet open={open} title={title} onClose={onClose} footer={footer} busy={busy} snackbar>
      {body && <Text variant="muted">{body}</Text>}
      {children}
      {error && (
        <Note icon="alert" tone="danger">
          {error}
        </Note>
      )}
    </Sheet>
  );
}
