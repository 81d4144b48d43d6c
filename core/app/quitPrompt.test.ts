// @vitest-environment happy-dom
import { cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { shop } from '@/data/testing/company';
import { openTestScope } from '../company/testing';
import type { QuitPromptText } from '../device/platform';
import type { T } from '../messages/useT';
import { quitPrompt, useQuitPrompt } from './quitPrompt';

afterEach(cleanup);

const ids = ((id: string, values?: { count: number }) => (values ? `${id} ${values.count}` : id)) as T;

test.each([
  [0, 0, 0, ['quit_message']],
  [2, 5, 0, ['quit_message', 'quit_unsyncedBills 2']],
  [0, 3, 1, ['quit_message', 'quit_unsyncedChanges', 'quit_unsavedForms 1']],
])(
  'the question with %d unsynced bills, %d unsynced changes and %d unsaved forms',
  (unsyncedBills, unsyncedChanges, unsavedForms, paragraphs) => {
    const { message } = quitPrompt({ unsyncedBills, unsyncedChanges, unsavedForms }, ids);
    expect(message.split('\n\n')).toEqual(paragraphs);
  },
);

test('the question before quitting shows the latest counts', async () => {
  const prompts = new Set<() => QuitPromptText>();
  const quitGuard = {
    onPrompt(prompt: () => QuitPromptText) {
      prompts.add(prompt);
      return () => void prompts.delete(prompt);
    },
    askBeforeQuit: async () => true,
    setAskBeforeQuit: () => undefined,
  };
  const { data, wrapper } = await openTestScope({ platform: { quitGuard } });
  const { unmount } = renderHook(() => useQuitPrompt(0), { wrapper });
  const paragraphs = () => [...prompts].map((prompt) => prompt().message.split('\n\n').length);
  expect(paragraphs()).toEqual([1]);
  await data.db.execute('UPDATE parties SET name = ? WHERE id = ?', ['Anu', shop.customer]);
  await waitFor(() => expect(paragraphs()).toEqual([2]));
  unmount();
  expect(prompts.size).toBe(0);
});
