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
  /**
   * Draws the focus ring inside the control. Set this if the control fills a frame with hidden overflow, which would
   * cut off a ring around the control.
   */
  readonly framed?: boolean;
  /**
   * In a browser, pressing Enter in the form's last text box also presses this button. For buttons that lead on to more
   * boxes, such as "Save & next".
   */
  readonly onward?: boolean;
}

function ariaOf(state: AccessibilityState, role: PressableProps['accessibilityRole']) {
  return {
    'aria-busy': state.busy,
    'aria-checked': state.checked,
    'aria-disabled': state.disabled,
    'aria-expanded': state.expanded,
    // Browsers have no `aria-selected` for buttons, only `aria-pressed`.
    [role === 'button' ? 'aria-pressed' : 'aria-selected']: state.selected,
  };
}

/** Props for browsers only, such as ARIA states and touch margins. The page's style sheet draws the margins. */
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
    // Browsers send this event for a right click and for the menu key.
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

/** A `Pressable` whose states, keys and touch margins also work in a browser. */
export function Touchable({ ref, framed, onward, ...props }: TouchableProps) {
  const own: object | false = Platform.OS === 'web' && forBrowser({ framed, onward, ...props });
  return <Pressable ref={ref} {...props} {...own} />;
}
