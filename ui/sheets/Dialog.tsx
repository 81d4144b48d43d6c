import type { ReactNode } from 'react';
import { Modal } from 'react-native';
import { BottomRoomProvider } from '../page/bottomRoom';

export interface DialogProps {
  /** Names the dialog to a screen reader. */
  readonly title: string;
  /** The system asks for it, by the back button, its gesture or the Escape key. */
  readonly onClose: () => void;
  readonly children?: ReactNode;
}

/** Covers the whole screen for as long as it is drawn; the latest lies on top. */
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
