// @vitest-environment happy-dom
import { cleanup, render, waitFor } from '@testing-library/react';
import { createElement } from 'react';
import { afterEach, expect, test } from 'vitest';
import { addSetting } from '@/data/testing/company';
import { AccentMirror, companyAccent } from './accent';
import { openTestScope } from './testing';

afterEach(cleanup);

// `pink` is not one of the app's colours, so the record decides. The text `null` is valid JSON
// without an accent, and leads to the default like unreadable text.
test.each([
  ['kari', null, 'kari'],
  ['pink', '{"accent":"vayal"}', 'vayal'],
  ['pink', 'not JSON', 'vaanam'],
  ['pink', 'null', 'vaanam'],
])('with the setting %s and the record %s, the colour is %s', (setting, record, accent) => {
  expect(companyAccent(setting, record)).toBe(accent);
});

test('the app takes the company’s colour, and no other one in between', async () => {
  const { data, core, wrapper } = await openTestScope();
  await addSetting(data.db, 'appearance.accent', 'kari');
  core.prefs.getState().setAccent('vayal');
  // Recording starts after `vayal` is set, so the list holds only what the mirror sets. A default
  // colour shown during loading would be an extra entry and fail the test.
  const shown: string[] = [];
  core.prefs.subscribe(({ accent }) => shown.push(accent));
  render(createElement(AccentMirror), { wrapper });
  await waitFor(() => expect(shown).toEqual(['kari']));
});
