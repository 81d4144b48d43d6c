import type { KeyboardEvent, MouseEvent, Ref } from 'react';
import {
  type AccessibilityState,
  Platform,
  Pressable,
  type PressableInstance,
  type PressableProps,
} from 'react-native';
import { pressChoice } from './choiceKeys';

export interface TouchableProps extends Omit<PressableProps, 'hitSlop' | 'ref'> {
  readonly ref?: Ref<PressableInstance>;
  /** Extra touch margin on every side, or above and below only. */
  readonly hitSlop?: number | { readonly top: number; readonly bottom: number };
  /** It fills a frame that cuts off what reaches over its edge: the ring of the keyboard's focus is drawn inside. */
  readonly framed?: boolean;
  /** Enter in the last box above it presses it, and so leads on. */
  readonly onward?: boolean;
}

function ariaOf(state: AccessibilityState, role: PressableProps['accessibilityRole']) {
  return {
    'aria-busy': state.busy,
    'aria-checked': state.checked,
    'aria-disabled': state.disabled,
    'aria-expanded': state.expanded,
    // Browsers know no selected buttons, only pressed ones.
    [role === 'button' ? 'aria-pressed' : 'aria-selected']: state.selected,
  };
}

/** What only a browser needs: states by their aria names, touch margins from the page's style sheet, and keys. */
function forBrowser(props: TouchableProps) {
  const {
    accessibilityRole: role,
    accessibilityState,
    disabled,
    focusable,
    framed,
    onward,
    hitSlop,
    onLongPress,
  } = props;
  const slop = typeof hitSlop === 'number' ? hitSlop : hitSlop?.top;
  const chosen = (role === 'checkbox' || role === 'radio') && !disabled;
  return {
    ...(accessibilityState && ariaOf(accessibilityState, role)),
    dataSet: { slop, framed, onward },
    ...(focusable === false && { tabIndex: -1 }),
    // The menu key, too, comes as a wish for the context menu.
    ...(onLongPress &&
      !disabled && {
        onContextMenu(event: MouseEvent<HTMLElement>) {
          event.preventDefault();
          onLongPress(event as never);
        },
      }),
    ...(chosen && { onKeyDown: (event: KeyboardEvent<HTMLElement>) => pressChoice(role, event) }),
  };
}

/** Whatever can be pressed: a platform pressable whose states, keys and touch margins also hold in a browser. */
export function Touchable({ ref, framed, onward, ...props }: TouchableProps) {
  const own: object | false = Platform.OS === 'web' && forBrowser({ framed, onward, ...props });
  return <Pressable ref={ref} {...props} {...own} />;
}
