import { type ReactNode, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { Button, type ButtonProps } from '../controls/Button';
import { SideBySide } from '../page/SideBySide';
import { Note } from '../text/Note';
import { Text } from '../text/Text';
import { Sheet } from './Sheet';
import { isSecondTap } from './secondTap';

export interface ConfirmSheetProps {
  readonly open: boolean;
  readonly title: string;
  readonly body?: string;
  /** Follow the body: a list of what is meant, a field for a reason. */
  readonly children?: ReactNode;
  readonly confirmLabel: string;
  readonly cancelLabel?: string;
  /** What is confirmed cannot be taken back. */
  readonly danger?: boolean;
  readonly busy?: boolean;
  /** Why the last try failed. */
  readonly error?: string | null;
  /** The sheet stays open until its owner closes it, so that a refusal loses nothing. */
  readonly onConfirm: () => void;
  readonly onClose: () => void;
}

/** Often lies where the button was that asked the question. A double tap on that one must not answer it unread. */
function ConfirmButton({ onConfirm, ...button }: ButtonProps & Pick<ConfirmSheetProps, 'onConfirm'>) {
  const [openedMs] = useState(() => performance.now());
  return <Button {...button} onPress={(event) => isSecondTap(event, performance.now() - openedMs) || onConfirm()} />;
}

/** A question with two answers. */
export function ConfirmSheet(props: ConfirmSheetProps) {
  const { open, title, body, children, confirmLabel, cancelLabel, danger, busy, error, onConfirm, onClose } = props;
  const t = useT();
  const footer = (
    <SideBySide>
      <Button variant="secondary" label={cancelLabel ?? t('cancel')} disabled={busy} onPress={onClose} />
      <ConfirmButton variant={danger ? 'danger' : 'primary'} label={confirmLabel} busy={busy} onConfirm={onConfirm} />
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
