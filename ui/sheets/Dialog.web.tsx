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

/** Closes on Escape and, on phones, on the browser's back gesture, which would otherwise leave the whole page. */
function useCloseRequests(onClose: () => void) {
  const latest = useRef(onClose);
  latest.current = onClose;
  useEffect(() => {
    if (!CloseWatcher) return;
    let watcher: Watcher;
    function watch(Kind: new () => Watcher) {
      watcher = new Kind();
      watcher.onclose = () => {
        // One watcher hears one request; the dialog may decide to stay.
        watch(Kind);
        latest.current();
      };
    }
    watch(CloseWatcher);
    return () => watcher.destroy();
  }, []);
}

const findWanting = (dialog: HTMLElement | null) => dialog?.querySelector<HTMLElement>('[data-wants-focus]') ?? null;

/** Leaves the focus where it is when another dialog has opened meanwhile. */
function giveBack(opener: HTMLElement | null) {
  const dialog = document.activeElement?.closest('[aria-modal]');
  if (!dialog || dialog.contains(opener)) opener?.focus({ preventScroll: true });
}

/** Takes the keyboard's focus in, and gives it back to the control that opened the dialog. */
function useFocus() {
  const whole = useRef<HTMLElement>(null);
  const [opener] = useState(() => document.activeElement as HTMLElement | null);
  const first = useRef<HTMLElement>(null);
  useLayoutEffect(() => {
    const focused = document.activeElement as HTMLElement | null;
    first.current = whole.current?.contains(focused) ? focused : findWanting(whole.current);
  }, []);
  useEffect(() => {
    const dialog = whole.current;
    const wanted = first.current ?? dialog;
    const take = () => wanted?.focus({ preventScroll: true });
    // A menu that closes as this dialog opens gives its focus back after a field in here has taken it.
    if (!dialog?.contains(document.activeElement)) take();
    // A dialog below takes the focus back until it hears that it is covered. Then it comes to this one as a whole.
    if (!dialog?.contains(document.activeElement))
      dialog?.closest('[aria-modal]')?.addEventListener('focusin', () => queueMicrotask(take), { once: true });
    return () => {
      giveBack(opener);
      // The dialog below has it by now, but not the control in it.
      queueMicrotask(() => giveBack(opener));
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
