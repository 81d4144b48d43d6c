/*
 * Tests the activity log and the record histories against a test shop whose connection records its
 * calls and lets a test replace its answers. openLog builds the shop, the connection and a
 * controllable sync status; the tests then add log entries, simulate uploads and check what is
 * shown and which requests were sent. They cover paging, filters, lost permissions, a race between
 * loading and uploading, and failures.
 */
import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openTestScope, syncStatus } from '@/core/company/testing';
import { english } from '@/core/messages/english';
import { changing, reply } from '@/core/testing';
import { addRow, shop } from '@/data/testing/company';
import { useActivityScreen, useRecordHistory } from '@/features/activity/billingActivity';
import { testConnection } from '@/service/testing/testConnection';
import { openTestShop } from '@/service/testing/testShop';
import { ActivityScreen } from './ActivityScreen';
import { HistorySheetById } from './HistorySheetById';
import { RecordHistory } from './RecordHistory';

async function openLog() {
  const connection = testConnection(await openTestShop());
  const status = changing(syncStatus());
  const { data, wrapper } = await openTestScope({ platform: { fetch: connection.fetch }, status });
  // Plays an upload from start to end by switching the status on and then off. The tests use it to
  // make the open views read the log again.
  const upload = () =>
    act(() => {
      for (const uploading of [true, false]) status.set(syncStatus({ dataFlowStatus: { uploading } }));
    });
  return { db: data.db, connection, wrapper, upload };
}

/**
 * Rejects with a TypeError, as `fetch` does when the network fails, in contrast to a reply with an
 * error status.
 */
const lost = () => Promise.reject(new TypeError('fetch failed'));

test('the log loads 120 entries in three pages, each entry once, while new ones are added', async () => {
  const { connection, wrapper } = await openLog();
  // Counts down so that "1" is logged last. The log shows the newest entry first, so the finished
  // list reads 1 to 120.
  for (let n = 120; n > 0; n--) connection.log(`${n}`);
  const { result, unmount } = renderHook(useActivityScreen, { wrapper });
  const views = () => result.current.days.flatMap(({ items }) => items);
  await waitFor(() => expect([views().length, result.current.people.length]).toEqual([50, 1]));
  for (const count of [100, 120]) {
    // A new entry moves all older ones down by one place. Pages counted by position would now
    // repeat an entry; the expected totals of 100 and 120 leave no room for that or for the late
    // entry.
    connection.log('late');
    const before = views();
    // The second call comes while the first is still under way and must not fetch another page;
    // the count of three requests at the end confirms it.
    act(() => {
      result.current.loadMore();
      result.current.loadMore();
    });
    await waitFor(() => expect(views()).toHaveLength(count));
    // `includes` compares by reference, so this also checks that the views loaded before are kept
    // as the same objects.
    expect(views().filter((view) => !before.includes(view))).toHaveLength(count - before.length);
  }
  expect(views().map(({ text }) => Number(text.split(' ').at(-1)))).toEqual(
    Array.from({ length: 120 }, (_, n) => n + 1),
  );
  expect([result.current.hasMore, connection.calls.filter((call) => call.includes('activity')).length]).toEqual([
    false,
    3,
  ]);

  unmount();
  // Empties the array in place, since the connection goes on writing to this same array.
  connection.calls.length = 0;
  const again = renderHook(useActivityScreen, { wrapper }).result;
  await waitFor(() => expect(again.current.days[0]?.items[0]?.text).toMatch(/late$/));
  // After mounting again, the log starts over with its first page instead of fetching all three.
  expect(connection.calls).toEqual(['GET activity?limit=50']);
});

test('the service filters the log; an entry with an invalid time is shown; offline, a note replaces the log', async () => {
  const { connection, wrapper, upload } = await openLog();
  connection.log('Pen');
  render(<ActivityScreen />, { wrapper });
  await screen.findByText(/added item Pen$/);
  fireEvent.click(screen.getByRole('radio', { name: 'Stock' }));
  fireEvent.click(await screen.findByRole('radio', { name: 'owner@example.in' }));
  await screen.findByText(english.activity_emptyTitle);
  expect(connection.calls.at(-1)).toBe(`GET activity?user_id=${connection.userId}&kind=stock&limit=50`);

  // Besides the invalid time, this entry lacks a user and an item, hence the text "Someone: odd".
  connection.answer = async () => reply(200, { items: [{ id: '1', at: 'never', action: 'odd' }] }) as Response;
  upload();
  await screen.findByText('Someone: odd');
  connection.answer = lost;
  upload();
  await screen.findByText(english.activity_online);
  expect(screen.queryByText('Someone: odd')).toBeNull();
}, 30_000);

// The second value of each case lists what the user keeps, so each case takes away just the
// permission in its title.
test.each([
  ['to see costs', ['activity.view_all']],
  ['to see what others did', ['prices.cost.view']],
])('entries disappear when the user loses the permission %s', async (_, remainingPermissions) => {
  const { db, connection, wrapper } = await openLog();
  connection.log('Pen');
  const { result } = renderHook(() => [useActivityScreen().days.length, useRecordHistory('pen').items.length], {
    wrapper,
  });
  await waitFor(() => expect(result.current).toEqual([1, 1]));
  // Later requests stay unanswered. The entries must therefore vanish because of the changed
  // permission itself, not because a new reply came back empty.
  connection.answer = () => new Promise(() => {});
  await addRow(db, 'roles', { id: 'clerk', name: 'Clerk', permissions: JSON.stringify(remainingPermissions) });
  await addRow(db, 'company_members', { id: 'me', user_id: shop.userId, role: 'custom', custom_role_id: 'clerk' });
  await waitFor(() => expect(result.current).toEqual([0, 0]));
});

test('a history includes a change that was uploaded while the history was loading', async () => {
  const { connection, wrapper, upload } = await openLog();
  const early = Promise.withResolvers<void>();
  const read = Promise.withResolvers<void>();
  // Holds back the first reply. It is read from the log before the update exists, and delivered
  // after the upload; later requests are answered normally. A history that trusted the first reply
  // would miss the change.
  connection.answer = async (_, served) => {
    connection.answer = (_, next) => next();
    const answer = await served();
    read.resolve();
    await early.promise;
    return answer;
  };
  render(<RecordHistory id="pen" />, { wrapper });
  screen.getByText('…');
  // Waits until the old state has been read; logging the update sooner could put it into the first
  // reply.
  await read.promise;
  connection.log('Pen', 'item.update');
  upload();
  early.resolve();
  await screen.findByText(/changed item Pen$/);
});

test('a history that cannot be loaded shows the error; offline, the card is hidden and the sheet says why', async () => {
  const { connection, wrapper } = await openLog();
  // Without an id, neither the card nor the sheet may send a request; the exact set of requests at
  // the end checks this.
  const closed = (
    <>
      <RecordHistory id={null} />
      <HistorySheetById id={null} onClose={() => {}} />
    </>
  );
  const { rerender, container } = render(closed, { wrapper });
  connection.answer = async () => reply(500) as Response;
  rerender(<RecordHistory id="pen" />);
  await screen.findByText(english.err_server, {}, { timeout: 10_000 });
  connection.answer = lost;
  fireEvent.click(screen.getByRole('button', { name: 'Try again' }));
  await waitFor(() => expect(container.textContent).toBe(''));
  rerender(<HistorySheetById id="pen" onClose={() => {}} />);
  await screen.findByText(english.xfer_historyOnline);
  // Compared as sets, because a failed request may be repeated. The card asks for 8 entries and
  // the sheet for 20.
  expect(new Set(connection.calls.filter((call) => call.startsWith('GET')))).toEqual(
    new Set(['GET activity?row_id=pen&limit=8', 'GET activity?row_id=pen&limit=20']),
  );
}, 30_000);
