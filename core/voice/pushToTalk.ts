import type { SetTimer } from './setTimer';

interface PushToTalkOptions {
  readonly setTimer: SetTimer;
  readonly holdMs?: number;
  readonly onHoldStart: () => void;
  readonly onTap: () => void;
  readonly onHoldEnd: () => void;
}

interface PushToTalk {
  readonly state: 'up' | 'pressed' | 'holding';
  down(): void;
  up(): void;
  /** Releases the button without calling any handler. */
  reset(): void;
}

/** Distinguishes a tap on the microphone button from holding it down. */
export function createPushToTalk(options: PushToTalkOptions): PushToTalk {
  const { setTimer, holdMs = 250, onHoldStart, onTap, onHoldEnd } = options;
  let state: PushToTalk['state'] = 'up';
  let cancelTimer = () => {};

  function reset() {
    state = 'up';
    cancelTimer();
  }

  return {
    get state() {
      return state;
    },
    down() {
      // A key that is held down sends this event again and again. Only the first event counts.
      if (state !== 'up') return;
      state = 'pressed';
      cancelTimer = setTimer(() => {
        if (state !== 'pressed') return;
        state = 'holding';
        onHoldStart();
      }, holdMs);
    },
    up() {
      const formerState = state;
      reset();
      if (formerState === 'pressed') onTap();
      if (formerState === 'holding') onHoldEnd();
    },
    reset,
  };
}
