/*
 * Renders the screen inside a real `CoreProvider` with a fake service, and follows one error from
 * the displayed text to the buttons and the report that is sent.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { CoreProvider } from '@/core/app/context';
import { fakeService, reply, testPlatform } from '@/core/testing';
import { router } from '@/ui/testing/router';
import { BrokenScreen } from './BrokenScreen';

test('an error on a page is reported, and the user can try again or go back', async () => {
  const { fetch, sent } = fakeService({ 'POST /v1/diagnostics/client-errors': () => reply(204) });
  const retry = vi.fn(async () => {});
  render(
    <CoreProvider platform={testPlatform({ fetch })}>
      <BrokenScreen error={new TypeError('no name')} retry={retry} />
    </CoreProvider>,
  );
  await screen.findByText(/TypeError: no name/);
  // The loop clicks both buttons, so each must act exactly once: one retry, and one `replace` with
  // '/'.
  for (const name of ['Try again', 'Back']) fireEvent.click(await screen.findByRole('button', { name }));
  expect([retry.mock.calls.length, router.replace.mock.calls]).toEqual([1, [['/']]]);
  const reported = { source: 'crash', level: 'error', message: 'TypeError: no name', count: 1 };
  // The report is sent asynchronously from an effect, so this waits until the last request holds
  // it.
  await vi.waitFor(() => expect(sent.at(-1)?.body).toMatchObject({ entries: [reported] }));
});
