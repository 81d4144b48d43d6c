/*
 * Runs `stayInApp` on a fake history whose entry 0 is another site, and expects steps back past
 * the app's first entry to be ignored.
 */
import { expect, test } from 'vitest';
import { stayInApp } from './stayInApp';

/** The history of a tab that showed another site before the app. */
function tabHistory() {
  const entries: unknown[] = [{ site: 'another' }, null];
  let index = 1;
  return {
    get state() {
      return entries[index];
    },
    pushState(state: unknown) {
      index += 1;
      // As in a browser, a push drops the entries ahead.
      entries.splice(index, entries.length, state);
    },
    replaceState(state: unknown) {
      entries[index] = state;
    },
    go(steps: number) {
      index += steps;
    },
  } as unknown as History;
}

test('going back twice by mistake does not leave the app', () => {
  const history = tabHistory();
  stayInApp(history);
  history.replaceState({ id: 'home' }, '');
  history.pushState({ id: 'parties' }, '');
  history.pushState({ id: 'asha' }, '');
  history.go(-2);
  // The app is at position 0 by now, so this would lead to -2 and does nothing.
  history.go(-2);
  expect(history.state).toMatchObject({ id: 'home' });
  history.go(1);
  history.go(-1);
  history.go(-1);
  expect(history.state).toMatchObject({ id: 'home' });
});
