/*
 * Tests the cards that open a record or a screen, from the proposed call to the reported outcome.
 * openAnswers supplies the cards, the memory for learned names and ways to inspect queries or make
 * reads fail. The tests follow unclear names through questions, searches and learning, then check
 * refused, unknown and unreadable records.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { documentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { cardShows, openAnswers, press } from './testing';

/**
 * Matches both parties created below, so the card has to ask which one is meant.
 */
const muthuDues = { kind: 'dues', name: { text: 'muthu' } };

/**
 * Amounts are given in hundredths of a rupee: 25_000 appears as 250.00 and 10_000 as 100.00, which
 * tells the tests whose dues a card shows.
 */
async function openWithMuthus() {
  const answers = await openAnswers();
  await answers.addParty({ name: 'Muthu Stores' }, 10_000);
  const tradersId = await answers.addParty({ name: 'Muthu Traders' }, 25_000);
  return {
    ...answers,
    tradersId,
    // Several calls in one proposal give several cards, numbered from 0.
    ask: (...calls: Record<string, unknown>[]) => answers.propose('record.open', ...calls),
  };
}

test('the card asks about an unclear name only once, and the choice is reported and remembered', async () => {
  const { ask, cards, navigate, outcomes, tradersId, memory } = await openWithMuthus();
  ask(muthuDues);
  await cardShows(0, 'Which party is “muthu”?');
  await press('Muthu Traders');
  await cardShows(0, /250\.00/);
  await waitFor(() => expect(cards()[0]?.sentence).toBe('Muthu Traders: To receive ₹250.00'));
  await press('Open');
  expect(navigate.mock.calls).toEqual([[`/parties/${tradersId}`]]);
  // The reported intent carries the full name that was picked, not the spoken "muthu", and counts
  // as edited because the user had to choose.
  const final_intents = [{ capability: 'record.open', args: { kind: 'dues', name: { text: 'Muthu Traders' } } }];
  await waitFor(() =>
    expect(outcomes).toMatchObject([{ outcome: 'edited', final_intents, reasons: ['name_unclear'] }]),
  );

  // Names that were learned earlier still work after learning is turned off.
  await memory.savePreferences({ learningEnabled: false });
  ask(muthuDues);
  await cardShows(0, /250\.00/);
  // The name is now resolved from memory: the same request needs no question and counts as
  // unedited.
  expect(cards()[0]).toMatchObject({ edited: false, reasons: undefined });
});

test('a choice is not remembered while learning is off', async () => {
  const { ask, memory } = await openWithMuthus();
  await memory.savePreferences({ learningEnabled: false });
  ask(muthuDues);
  await press('Muthu Stores');
  await cardShows(0, /100\.00/);
  expect(await memory.aliases()).toEqual([]);
});

test('if a party is needed but was left out, the user searches for it, without new queries and without learning', async () => {
  const { ask, takeQueries, memory, cards } = await openWithMuthus();
  ask({ kind: 'party', name: { text: 'zebra' } });
  await cardShows(0, 'No party “zebra”');
  // Leaving the name out does not finish a request for a party, since there is nothing to open
  // without one. The card goes on to a search, which adds the second reason checked below.
  await press('Leave it out');
  await press('Search');
  // Discards the queries recorded so far, so that the check after typing sees just those caused by
  // the search. The expected list is empty: the options are filtered without reading the database
  // again.
  takeQueries();
  fireEvent.change(await screen.findByPlaceholderText('Search'), { target: { value: 'TRAD' } });
  expect([screen.queryByText('Muthu Stores'), takeQueries()]).toEqual([null, []]);
  await press('Muthu Traders');
  await cardShows(0, /250\.00/);
  // Learning is still on here, yet no alias is stored: a party found by search says nothing about
  // what "zebra" means.
  expect([cards()[0]?.reasons, await memory.aliases()]).toEqual([['name_unclear', 'missing_param'], []]);
});

test('after one of two cards was opened, the other one keeps its choices', async () => {
  const { ask, setOpen, cards, finalizer, db, outcomes } = await openWithMuthus();
  for (const partyId of [shop.customer, shop.otherCustomer])
    await finalizer.finalizeNew(documentInput('sale', { partyId }));
  // Gives both bills a number made of the first letter of the party's id and "-42", such as B-42.
  // Asking for "42" then matches two bills and forces a question.
  await db.execute(
    `UPDATE ps_data__invoices SET data = json_set(data, '$.number', upper(substr(data ->> 'party_id', 1, 1)) || '-42')`,
  );
  ask({ kind: 'screen', screen: 'purchases.expenses' }, { kind: 'document', number: '42' });
  await press('Sale bill');
  await cardShows(1, 'Which Sale bill?');
  await press(/^B-42 · Bina/);
  await cardShows(1, 'Sale bill B-42');
  // Both cards come from one question by the user, so its text stands above the first card alone.
  expect(screen.getAllByTestId('assistant-heard')).toHaveLength(1);
  fireEvent.click(screen.getAllByRole('button', { name: 'Open' })[0] as HTMLElement);
  // Closing and reopening must keep the bill chosen on the second card, although the first card is
  // already done.
  setOpen(false);
  setOpen(true);
  await cardShows(1, 'Sale bill B-42');
  expect(cards()).toMatchObject([
    { status: 'viewed', sentence: 'Expenses' },
    { status: 'open', edited: true },
  ]);
  // Nothing is reported yet, because one card of the proposal is still open.
  expect(outcomes).toEqual([]);
});

// The last value is the end reason. It is null for a kind the assistant does not know, which gets
// a general hint instead of a refusal.
test.each([
  ['owner', { kind: 'loyalty', name: { text: 'asha' } }, "You can't open this here", 'not_allowed'],
  ['owner', { kind: 'screen', screen: 'items.godowns' }, "You can't open this here", 'not_allowed'],
  ['custom', { kind: 'cash_bank' }, "You can't open this here", 'not_allowed'],
  ['custom', { kind: 'cash_bank', name: { text: 'some' } }, "You can't open this here", 'not_allowed'],
  ['custom', { kind: 'dues' }, "You can't open this here", 'not_allowed'],
  ['owner', { kind: 'document', doc_type: 'sale', number: '9' }, 'No Sale bill “9”', 'not_found'],
  ['owner', { kind: 'planet' }, 'I can answer from reports and open one record', null],
])('the %s who asks %j sees: %s', async (role, args, text, endReason) => {
  const { propose, cards } = await openAnswers({ role });
  propose('record.open', args);
  await cardShows(0, text);
  await waitFor(() => expect([cards()[0]?.sentence, cards()[0]?.endReason ?? null]).toEqual([null, endReason]));
});

// Failing to read parties or invoices ends in an error, but failing to read the learned names does
// not: the card still finds the party and shows its dues as settled.
test.each([
  ['FROM parties p\n', /^Couldn't read it/],
  ['FROM invoices', /^Couldn't read it/],
  ['FROM ai_aliases', 'Settled'],
])('if reading %j fails, the card says %s', async (statement, text) => {
  const { propose, breakReads, cards } = await openAnswers();
  breakReads(statement);
  propose('record.open', { kind: 'dues', name: { text: 'asha' } });
  await cardShows(0, text);
  // The same button text works on an error and on an answer with figures, and in both cases the
  // card is removed.
  await press('Not this');
  expect(cards()).toEqual([]);
});
