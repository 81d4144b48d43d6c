// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react';
import { createElement } from 'react';
import { afterEach, expect, test } from 'vitest';
import type { Locale } from './locales';
// Loads both languages before the tests: on a busy machine, loading them during a test could take longer than the test
// waits.
import './messages';
import { MessagesProvider } from './provider';
import { useT } from './useT';

afterEach(cleanup);

const Label = () => useT()('lang_en');
const app = (locale: Locale) => createElement(MessagesProvider, { locale }, createElement(Label));

test('another language replaces all texts at once, and the former language stays until the new one is loaded', async () => {
  const { rerender } = render(app('en'));
  await screen.findByText('Switch to English');
  rerender(app('hi'));
  expect(screen.queryByText('Switch to English')).not.toBeNull();
  await screen.findByText('English में बदलें');
});

test('a screen outside the app says what is missing', () => {
  expect(() => render(createElement(Label))).toThrow('Wrap the app in <CoreProvider>');
});
