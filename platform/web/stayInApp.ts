interface Place {
  readonly at?: number;
}

/**
 * React may run one step of the router twice, when something more urgent comes between. Of a step back, the second would leave
 * the app for whatever the tab had shown before. The browser's own Back still does.
 */
export function stayInApp(history: History): void {
  const at = () => (history.state as Place | null)?.at ?? 0;
  const noted = (state: object | null, place: number) => ({ ...state, at: place });
  const push = history.pushState.bind(history);
  const replace = history.replaceState.bind(history);
  const go = history.go.bind(history);
  history.pushState = (state, unused, url) => push(noted(state, at() + 1), unused, url);
  history.replaceState = (state, unused, url) => replace(noted(state, at()), unused, url);
  history.go = (steps = 0) => {
    if (at() + steps >= 0) go(steps);
  };
}
