import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '@/core/messages/useT';
import { useLeaveGuard } from '@/features/shared/editing/useLeaveGuard';
import { EditorFrame, type EditorFrameProps } from '@/ui/page/EditorFrame';
import { SnackOver } from '../settings/blocks/SnackHost';
import { EditorOverlay } from '../shared/page/EditorOverlay';

export interface TeamSheetProps extends Omit<EditorFrameProps, 'onBack'> {
  readonly onClose: () => void;
  /** Whether the form has unsaved changes. If so, the browser's Back calls `onClose` instead of leaving the page. */
  readonly unsaved?: boolean;
}

/**
 * Distance from the bottom of the screen at which messages appear. Lower down, they would cover the form's buttons,
 * e.g. "Save".
 */
const ABOVE_FOOTER = 88;

/** A form that fills the screen on a phone, and is a dialog in a wider window. */
export function TeamSheet({ onClose, unsaved = false, ...frame }: TeamSheetProps) {
  const t = useT();
  const { bottom } = useSafeAreaInsets();
  useLeaveGuard(unsaved, onClose);
  return (
    <EditorOverlay title={frame.title} onClose={onClose}>
      <EditorFrame {...frame} titleLines={1} backLabel={t('cancel')} onBack={onClose} />
      <SnackOver bottom={bottom + ABOVE_FOOTER} />
    </EditorOverlay>
  );
}
