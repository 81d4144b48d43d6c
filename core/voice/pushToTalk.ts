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
  /** Lets go without telling anybody. */
  reset(): void;
}

/** Tells a tap on the microphone from holding it down. */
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
      // A key that is held repeats itself.
      if (state !== 'up') return;
      state = 'pressed';
      cancelTimer = setTimer(() => {
        if (state !== 'pressed') return;
        state = 'holding';
        onHoldStart();
      }, holdMs);
    },
    up() {
      const was = state;
      reset();
      if (was === 'pressed') onTap();
      if (was === 'holding') onHoldEnd();
    },
    reset,
  };
}
