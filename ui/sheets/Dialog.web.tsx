import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Modal, StyleSheet, View } from 'react-native';
import { BottomRoomProvider } from '../page/bottomRoom';
import type { DialogProps } from './Dialog';
import { useEnter } from './enter.web';

interface Watcher {
  onclose: (() => void) | null;
  destroy(): void;
}
const { CloseWatcher } = globalThis as { CloseWatcher?: new () => Watcher };

const clear = { opacity: 0 };
const styles = StyleSheet.create({ whole: { flex: 1 } });
const quiet: object = { dataSet: { quiet: '' }, tabIndex: -1 };

/** Calls `onClose` for Escape and, on a phone, for the browser's back gesture, which would otherwise leave the page. */
function useCloseRequests(onClose: () => void) {
  const latest = useRef(onClose);
  latest.current = onClose;
  useEffect(() => {
    if (!CloseWatcher) return;
    let watcher: Watcher;
    function startWatcher(Kind: new () => Watcher) {
      watcher = new Kind();
      watcher.onclose = () => {
        // Each watcher reports only one request. If the dialog stays open, the next request needs a new watcher.
        startWatcher(Kind);
        latest.current();
      };
    }
    startWatcher(CloseWatcher);
    return () => watcher.destroy();
  }, []);
}

const findFieldForFocus = (dialog: HTMLElement | null) =>
  dialog?.querySelector<HTMLElement>('[data-wants-focus]') ?? null;

/** Returns the focus to the control that opened the dialog, unless another dialog has opened meanwhile. */
function returnFocus(opener: HTMLElement | null) {
  const dialog = document.activeElement?.closest('[aria-modal]');
  if (!dialog || dialog.contains(opener)) opener?.focus({ preventScroll: true });
}

/** Moves the keyboard focus into the dialog, and back to the control that opened it when the dialog closes. */
function useFocus() {
  const whole = useRef<HTMLElement>(null);
  const [opener] = useState(() => document.activeElement as HTMLElement | null);
  const first = useRef<HTMLElement>(null);
  useLayoutEffect(() => {
    const focused = document.activeElement as HTMLElement | null;
    first.current = whole.current?.contains(focused) ? focused : findFieldForFocus(whole.current);
  }, []);
  useEffect(() => {
    const dialog = whole.current;
    const wanted = first.current ?? dialog;
    const focusWanted = () => wanted?.focus({ preventScroll: true });
    // Moves the focus into this dialog, e.g. if a closing menu has returned it to the control that had opened the menu.
    if (!dialog?.contains(document.activeElement)) focusWanted();
    // If a dialog below still holds the focus, waits until this dialog gets the focus, and then moves it to the wanted
    // field.
    if (!dialog?.contains(document.activeElement))
      dialog?.closest('[aria-modal]')?.addEventListener('focusin', () => queueMicrotask(focusWanted), { once: true });
    return () => {
      returnFocus(opener);
      // Repeated, since a dialog below takes the focus itself when this dialog closes.
      queueMicrotask(() => returnFocus(opener));
    };
  }, [opener]);
  return whole;
}

export function Dialog({ title, onClose, children }: DialogProps) {
  const whole = useFocus();
  useEnter(whole, clear);
  useCloseRequests(onClose);
  return (
    <Modal transparent animationType="none" onRequestClose={CloseWatcher ? undefined : onClose} aria-label={title}>
      <View ref={whole as never} style={styles.whole} {...quiet}>
        <BottomRoomProvider value={null}>{children}</BottomRoomProvider>
      </View>
    </Modal>
  );
}
