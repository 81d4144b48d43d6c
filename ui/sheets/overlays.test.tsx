/*
 * Draws sheets, option lists, editor frames and the snackbar, and checks what a tap, a key or the
 * passing of time does to them. The clock is fake, so a message's time runs only when a test
 * advances it. The snackbar's message lives in a module variable, not in the drawn page, so it is
 * shared by the tests and has to be cleared after each one.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { type ReactNode, useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { FormatterContext } from '@/core/messages/useT';
import { InCore } from '@/core/testing';
import { Button } from '../controls/Button';
import { Input } from '../fields/Input';
import { BottomRoomProvider } from '../page/bottomRoom';
import { EditorFrame } from '../page/EditorFrame';
import { Screen } from '../page/Screen';
import { MultiOptionSheet } from './MultiOptionSheet';
import { OptionSheet } from './OptionSheet';
import { Sheet } from './Sheet';
import { SnackbarHost } from './SnackbarHost';
import { snackbar } from './snackbar';

const formatter = createFormatter('en', english);
/**
 * Only `InCore` is a wrapper that `rerender` applies again. The formatter context belongs to the
 * first content, so a later `rerender` replaces it together with that content.
 */
const show = (content: ReactNode) =>
  render(<FormatterContext value={formatter}>{content}</FormatterContext>, { wrapper: InCore });

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  // The message outlives the page of a test, and the next host would show it. `act` is needed
  // because a host that is still mounted draws again when the message goes.
  act(snackbar.hide);
  vi.useRealTimers();
});

/**
 * Timers that fire here change React state. `act` applies those changes before the next
 * expectation reads the page.
 */
const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms));

/**
 * The sheets are siblings, not nested. The first one ignores requests to close, so only the second
 * can open and close here.
 */
function TwoSheets() {
  const [over, setOver] = useState(false);
  return (
    <>
      <Sheet open title="Phone" onClose={() => undefined}>
        <Button label="Serials" onPress={() => setOver(true)} />
      </Sheet>
      <Sheet open={over} title="Serials" onClose={() => setOver(false)}>
        <Input autoFocus accessibilityLabel="Serial" />
      </Sheet>
    </>
  );
}

test('a field with autoFocus gets the focus in a second sheet, and the opener gets it when that sheet closes', async () => {
  show(<TwoSheets />);
  const opener = screen.getByRole('button', { name: 'Serials' });
  // `fireEvent.click` sends the event but does not move the focus as a real click does. Without
  // this line there would be no focused opener to return to.
  opener.focus();
  await act(async () => fireEvent.click(opener));
  expect(document.activeElement).toBe(screen.getByRole('textbox', { name: 'Serial' }));
  await act(async () => fireEvent.keyUp(document, { key: 'Escape' }));
  expect(document.activeElement).toBe(opener);
});

/**
 * While `adding` is true, the party form is drawn after the bill's frame. Saving the party removes
 * the form, and the button "Save bill" remains, where a second tap could hit it.
 */
function PartyOverBill() {
  const [adding, setAdding] = useState(true);
  const party = <Button label="Save party" onPress={() => setAdding(false)} />;
  return (
    <>
      <EditorFrame title="Sale" onBack={vi.fn()} footer={<Button label="Save bill" />} />
      {adding && <EditorFrame title="Party" onBack={vi.fn()} footer={party} />}
    </>
  );
}

test('the second tap of a double tap is blocked when a form closes or a sheet opens', () => {
  // Finds the cover by its z-index among the direct children of the body. The result is
  // `undefined` if there is no cover, otherwise its left edge.
  const covered = () => document.querySelector<HTMLElement>('body > [style*="99999"]')?.style.left;
  const tap = (name: string, clientX: number) => {
    const button = screen.getByRole('button', { name });
    // This event carries the position of the tap. The click after it has `clientX` 0, so the
    // expected edges can only come from here: 100 - 24 = 76 and 200 - 24 = 176.
    fireEvent(button, new MouseEvent('pointerdown', { clientX, bubbles: true }));
    fireEvent.click(button);
  };
  const { rerender } = show(
    <InCore>
      <PartyOverBill />
    </InCore>,
  );
  tap('Save party', 100);
  expect(covered()).toBe('76px');
  wait(500);
  expect(covered()).toBeUndefined();
  tap('Save bill', 200);
  // Replaces both frames with an open sheet. "Save bill" has no handler, so it is the sheet's
  // appearance after the tap that has to bring the cover back.
  rerender(<Sheet open title="Batches" onClose={vi.fn()} />);
  expect(covered()).toBe('176px');
});

test('a message stays for its full time, even if it replaces another', () => {
  show(<SnackbarHost />);
  act(() => snackbar.show('first'));
  wait(3000);
  act(() => snackbar.show('second', { action: { label: 'Undo', onPress: () => undefined } }));
  expect(screen.queryByText('first')).toBeNull();
  // The first message would have ended at 3500 ms, only 500 ms after the second replaced it. The
  // second has an action and lasts 7000 ms from its own start: it is still there after 6999 ms and
  // gone 1 ms later.
  wait(6999);
  expect(screen.getByText('second')).toBeTruthy();
  wait(1);
  expect(screen.queryByText('second')).toBeNull();
});

test('a message that no screen could show appears on the next screen', () => {
  snackbar.show('saved');
  // No host is mounted yet, so a whole minute does not use up the message's time. Its 3500 ms
  // begin when the host appears.
  vi.advanceTimersByTime(60_000);
  show(<SnackbarHost />);
  expect(screen.getByText('saved')).toBeTruthy();
  wait(3500);
  expect(screen.queryByText('saved')).toBeNull();
});

test('a message that the action "Undo" shows is not hidden at once', () => {
  show(<SnackbarHost />);
  // The handler shows a new message while the old one is being dismissed. A host that hid the bar
  // after calling `onPress` would remove the new message as well.
  const undo = { label: 'Undo', onPress: () => snackbar.show('Could not be undone') };
  act(() => snackbar.show('Deleted', { action: undo }));
  fireEvent.click(screen.getByRole('button', { name: 'Undo' }));
  expect(screen.getByText('Could not be undone')).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'Close' }));
  expect(snackbar.current()).toBeNull();
});

test('a bar over the lower end of a page covers neither its last line nor a message', () => {
  show(
    <BottomRoomProvider value={240}>
      <Screen>
        <p>Log out</p>
      </Screen>
      <SnackbarHost />
    </BottomRoomProvider>,
  );
  act(() => snackbar.show('Not saved'));
  // The bar takes 240 px. The page adds 32 px below its last line, which makes 272, and the
  // message keeps 16 px above the bar, which makes 256.
  expect(screen.getByText('Log out').parentElement?.style.paddingBottom).toBe('272px');
  expect(screen.getByRole('alert').style.marginBottom).toBe('256px');
});

/**
 * Each level holds its own `open` state and draws the next level inside its sheet. The recursion
 * ends at depth 3.
 */
function Levels({ depth }: { depth: number }) {
  const [open, setOpen] = useState(false);
  return (
    <>
      <button type="button" onClick={() => setOpen(true)}>
        open {depth}
      </button>
      <Sheet open={open} title={`Sheet ${depth}`} onClose={() => setOpen(false)}>
        {depth < 3 && <Levels depth={depth + 1} />}
      </Sheet>
    </>
  );
}

test('Escape closes only the topmost of three sheets', () => {
  show(<Levels depth={1} />);
  for (const depth of [1, 2, 3]) fireEvent.click(screen.getByText(`open ${depth}`));
  const open = () => [1, 2, 3].filter((depth) => screen.queryByText(`Sheet ${depth}`));
  // Each round sends one Escape and lists the sheets that must remain. If the key reached all open
  // sheets, the first round would already leave none.
  for (const left of [[1, 2], [1], []]) {
    fireEvent.keyUp(document, { key: 'Escape' });
    expect(open()).toEqual(left);
  }
});

test('a sheet stays open until its caller closes it', () => {
  const onClose = vi.fn();
  show(<Sheet open title="Batches" onClose={onClose} />);
  // Both buttons have the sheet's title as their name, so they are told apart by their order in
  // the page.
  const [backdrop, close] = screen.getAllByRole('button', { name: 'Batches' }) as [HTMLElement, HTMLElement];
  fireEvent.click(close);
  fireEvent.click(backdrop);
  expect(onClose).toHaveBeenCalledTimes(2);
  expect(screen.getByText('Batches')).toBeTruthy();
});

const options = [
  { value: 'kg', label: 'Kilogram' },
  { value: 'pcs', label: 'Pieces' },
];

test('picking the chosen option again also closes the sheet', () => {
  // Both callbacks write to the same list, so the expectation also fixes their order: the pick
  // comes before the close.
  const calls: string[] = [];
  show(
    <OptionSheet
      open
      title="Unit"
      options={options}
      value="kg"
      onPick={(value) => calls.push(value)}
      onClose={() => calls.push('close')}
    />,
  );
  fireEvent.click(screen.getByRole('button', { name: 'Kilogram', pressed: true }));
  expect(calls).toEqual(['kg', 'close']);
});

test('a long list of options can be searched by label and subtitle', () => {
  // Makes 22 options, to which the sheet below adds "PRS". Only its subtitle contains "pair", so
  // finding it shows that subtitles are searched, and that case does not matter.
  const many = [...options, ...Array.from({ length: 20 }, (_, at) => ({ value: `${at}`, label: `U${at}` }))];
  const sheet = { open: true, title: 'Unit', onPick: vi.fn(), onClose: vi.fn() };
  show(<OptionSheet {...sheet} options={[...many, { value: 'prs', label: 'PRS', subtitle: 'Pairs' }]} />);
  const search = (value: string) =>
    fireEvent.change(screen.getByRole('textbox', { name: 'Search' }), { target: { value } });
  search('pair');
  expect(screen.queryByText('Pieces')).toBeNull();
  fireEvent.click(screen.getByText('PRS'));
  expect(sheet.onPick).toHaveBeenCalledWith('prs');
  search('dozen');
  // `getByText` throws if the text is missing, so this line is itself the check.
  screen.getByText('Nothing matches');
});

test('several options can be ticked without closing the sheet', () => {
  const onToggle = vi.fn();
  const sheet = { open: true, title: 'Units', values: ['kg'], onToggle, onClose: vi.fn(), noOptions: 'No units' };
  const { rerender } = show(<MultiOptionSheet {...sheet} options={options} />);
  fireEvent.click(screen.getByRole('checkbox', { name: 'Kilogram', checked: true }));
  fireEvent.keyDown(screen.getByRole('checkbox', { name: 'Pieces', checked: false }), { key: ' ' });
  // The second argument is the new state, not the old one: the ticked "kg" gives `false` and the
  // unticked "pcs" gives `true`. `values` never changes here, because `onToggle` is a mock.
  expect(onToggle.mock.calls).toEqual([
    ['kg', false],
    ['pcs', true],
  ]);
  rerender(<MultiOptionSheet {...sheet} options={[]} />);
  expect(screen.getByText('No units')).toBeTruthy();
});
