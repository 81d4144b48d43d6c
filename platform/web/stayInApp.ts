interface Place {
  readonly at?: number;
}

/**
 * Keeps `history.go` inside the app. If the router goes back once too often, the tab would otherwise show the site that
 * was open before the app.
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
