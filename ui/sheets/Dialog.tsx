import type { ReactNode } from 'react';
import { Modal } from 'react-native';
import { BottomRoomProvider } from '../page/bottomRoom';

export interface DialogProps {
  /** The dialog's name for a screen reader. */
  readonly title: string;
  /** Called for the system's back button or gesture, and for Escape. */
  readonly onClose: () => void;
  readonly children?: ReactNode;
}

/** Covers the whole screen while mounted. Of several dialogs the last one opened is on top. */
export function Dialog({ title, onClose, children }: DialogProps) {
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      animationType="fade"
      onRequestClose={onClose}
      aria-label={title}
    >
      <BottomRoomProvider value={null}>{children}</BottomRoomProvider>
    </Modal>
  );
}
