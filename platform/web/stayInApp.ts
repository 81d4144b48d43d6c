interface Place {
  readonly at?: number;
}

/**
 * Stops the router from going back beyond the app's first page. React may run one navigation twice if something more
 * urgent interrupts it, and the second step back could open the site that the tab showed before the app. The browser's
 * own Back button can still leave the app.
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
