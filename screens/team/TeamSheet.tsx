import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '@/core/messages/useT';
import { useLeaveGuard } from '@/features/shared/editing/useLeaveGuard';
import { EditorFrame, type EditorFrameProps } from '@/ui/page/EditorFrame';
import { SnackOver } from '../settings/blocks/SnackHost';
import { EditorOverlay } from '../shared/page/EditorOverlay';

export interface TeamSheetProps extends Omit<EditorFrameProps, 'onBack'> {
  readonly onClose: () => void;
  /** Something was typed: the browser's Back then closes the sheet, and not the page under it. */
  readonly unsaved?: boolean;
}

/** A message must not cover the button that tries again. */
const ABOVE_FOOTER = 88;

/** Fills a phone's screen, and is a dialog in a wider window. */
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
