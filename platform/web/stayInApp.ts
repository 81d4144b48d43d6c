interface Place {
  readonly at?: number;
}

/**
 * Stops the router from leaving the app. React may run one step back twice, and the second step could open the site
 * that was shown before.
 */
export function stayInApp(history: History): void {
  const position = () => (history.state as Place | null)?.at ?? 0;
  const withPosition = (state: object | null, place: number) => ({ ...state, at: place });
  const push = history.pushState.bind(history);
  const replace = history.replaceState.bind(history);
  const go = history.go.bind(history);
  history.pushState = (state, unused, url) => push(withPosition(state, position() + 1), unused, url);
  history.replaceState = (state, unused, url) => replace(withPosition(state, position()), unused, url);
  history.go = (steps = 0) => {
    if (position() + steps >= 0) go(steps);
  };
}
