/** Starts a timer, and returns a function that cancels it. */
export type SetTimer = (run: () => void, delayMs: number) => () => void;

export const oneShotTimer: SetTimer = (run, delayMs) => {
  const timer = setTimeout(run, delayMs);
  return () => clearTimeout(timer);
};
