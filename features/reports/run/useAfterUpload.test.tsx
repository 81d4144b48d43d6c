/*
 * Plays short stories of uploads and screen changes against `useAfterUpload` and checks that its
 * callback runs once, at the last step. `start` and `end` set the uploading flag of the sync
 * status, while `leave` and `return` change the value of `InFrontContext`.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { syncStatus } from '@/core/company/testing';
import { InFrontContext } from '@/core/navigation/inFront';
import { openReportDesk } from '../testing';
import { useAfterUpload } from './useAfterUpload';

test.each([
  ['too quick to be counted', 'start end'],
  ['that were made under another screen', 'leave start end start end return'],
  ['that are still under way on the return', 'leave start return end'],
])('uploads %s are followed by one run, when they are over and the screen is in front', async (_, story) => {
  const { wrapper, status } = await openReportDesk();
  const run = vi.fn();
  let inFront = true;
  const { rerender } = renderHook(() => useAfterUpload(run), {
    wrapper: ({ children }) => wrapper({ children: <InFrontContext value={inFront}>{children}</InFrontContext> }),
  });
  for (const step of story.split(' ')) {
    // Checked before each step, so a run that comes too early fails. The step is in the pair only
    // to name it in the failure message.
    expect([step, run.mock.calls.length]).toEqual([step, 0]);
    if (step === 'leave' || step === 'return') inFront = step === 'return';
    else act(() => status.set(syncStatus({ connected: true, dataFlowStatus: { uploading: step === 'start' } })));
    rerender();
  }
  expect(run).toHaveBeenCalledOnce();
});
