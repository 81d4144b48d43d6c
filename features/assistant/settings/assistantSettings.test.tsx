/*
 * Tests the assistant settings hook against a real repository on a test database and a fake
 * service. Local data, such as languages and learned names, is changed through the repository and
 * must reach the hook by itself. Company settings and credits come from the service, so those
 * tests also check which requests were sent.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { fakeService, reply } from '@/core/testing';
import { AiRepository } from '@/data/assistant/aiRepository';
import { shop } from '@/data/testing/company';
import { creditsView } from './credits';
import { useAssistantSettings } from './useAssistantSettings';

const ai = `/v1/companies/${shop.companyId}/ai`;

/**
 * Waits until the preferences are loaded, so each test starts from a filled state. Being null on
 * the first render is part of what is checked.
 */
async function openSettings(answers: Parameters<typeof fakeService>[0], role = 'owner') {
  const service = fakeService(answers);
  const { data, wrapper } = await openTestScope({ role, platform: { fetch: service.fetch } });
  const repository = new AiRepository(data.db, data.hlc, shop);
  const { result } = renderHook(useAssistantSettings, { wrapper });
  expect(result.current.prefs).toBeNull();
  await waitFor(() => expect(result.current.prefs).not.toBeNull());
  return { result, repository, service, db: data.db };
}

test('languages keep their order, even if two are ticked in quick succession', async () => {
  const { result, repository } = await openSettings({});
  const rows = () =>
    result.current.languageRows.map(({ lang, position, canUp, canDown }) => [lang, position, canUp, canDown]);
  // The unknown 'xx' and the second 'hi' must not appear as rows. 'en' is not chosen, so it comes
  // last, without a position and without moves. The saved 2500 ms must be among the offered waits
  // as '2.5'.
  await repository.savePreferences({ languages: ['hi', 'xx', 'hi', 'ta'], vadSilenceMs: 2500 });
  await waitFor(() =>
    expect(rows()).toEqual([
      ['hi', 1, false, true],
      ['ta', 2, true, false],
      ['en', null, false, false],
    ]),
  );
  expect(result.current.waitOptions.map(({ seconds }) => seconds)).toEqual(['1', '1.5', '2', '2.5', '3']);

  // All five calls use functions from one render, so each must build on the stored result of the
  // one before, not on the rendered list. From hi, ta: adding 'en' gives hi, ta, en; removing 'hi'
  // gives ta, en; the first move gives en, ta. The last two change nothing, as 'en' is already
  // first and 'hi' is no longer chosen.
  const { toggleLanguage, moveLanguage } = result.current;
  await act(() =>
    Promise.all([
      toggleLanguage('en'),
      toggleLanguage('hi'),
      moveLanguage('en', -1),
      moveLanguage('en', -1),
      moveLanguage('hi', 1),
    ]),
  );
  expect((await repository.getPreferences()).languages).toEqual(['en', 'ta']);
});

test('a learned name shows its record, also a deleted one, until the row is gone', async () => {
  const { result, repository, db } = await openSettings({});
  const id = `${(await db.get("SELECT id FROM parties WHERE name = 'Asha'")).id}`;
  await db.execute("UPDATE parties SET deleted_at = '2026-02-01' WHERE id = ?", [id]);
  // Months count from zero, so this is 10 February, ten minutes after local midnight. In a time
  // zone ahead of UTC the UTC date is still the 9th, so a date formatted in UTC would fail there.
  const at = new Date(2026, 1, 10, 0, 10);
  await repository.recordPick({ kind: 'party', phrase: 'ashu', phraseFolded: 'ashu', targetId: id }, at);
  // No record has this id, so the phrase stays listed with a null target.
  await repository.recordPick({ kind: 'item', phrase: 'kalam', phraseFolded: 'kalam', targetId: 'gone' }, at);
  const rows = () => result.current.learnedNames.map(({ phrase, target, lastUsed }) => [phrase, target, lastUsed]);
  await waitFor(() =>
    expect(rows()).toEqual([
      ['ashu', 'Asha', '10/02/2026'],
      ['kalam', null, '10/02/2026'],
    ]),
  );
});

test('credits are rounded down, and storage settings are saved together and only if they are valid', async () => {
  const usage = { credits_left: '12.349', credits_left_units: 1_000_000, month_used: '0.001', month_used_units: 100 };
  const { result, service } = await openSettings({
    [`GET ${ai}/usage`]: () => reply(200, usage),
    [`GET ${ai}/settings`]: () => reply(200, { storage_enabled: false, retention_days: 60 }),
    [`PUT ${ai}/settings`]: ({ body }) => reply(200, body),
  });
  await waitFor(() => expect(result.current.org?.retentionOptions).toEqual([30, 60, 90, 365]));
  // The remaining 12.349 is cut to 12.34, but the used 0.001 is raised to 0.01, so small use does
  // not show as zero.
  expect(result.current.credits).toEqual({ status: 'ready', left: '12.34', monthUsed: '0.01', low: false });
  // One unit below the 1,000,000 that was not low above, which fixes the limit exactly.
  expect(
    creditsView({ creditsLeft: 9, creditsLeftUnits: 999_999, monthUsed: 0, monthUsedUnits: 0 }, null),
  ).toMatchObject({ low: true });

  // Below the range, not a whole number, and above the range. Each is refused with a result, not
  // an exception.
  for (const retentionDays of [0, 2.5, 3651]) {
    const refused = await act(async () => result.current.org?.save({ retentionDays }));
    expect(refused).toEqual({ ok: false, error: { message: 'err_unknown', detail: 'retention must be 1–3650 days' } });
  }
  await act(async () => result.current.org?.save({ storageEnabled: true }));
  // Requests without a body are dropped, which leaves the single valid save. Its body carries the
  // loaded 60 days although only `storageEnabled` was passed, and shows that the refused values
  // were never sent.
  expect(service.sent.flatMap(({ body }) => body ?? [])).toEqual([{ storage_enabled: true, retention_days: 60 }]);
  await waitFor(() => expect(result.current.org).toMatchObject({ saving: false, settings: { storageEnabled: true } }));
});

// Usage answers with a server error and becomes 'unavailable', while the settings, which have no
// answer here, become 'offline'.
test('company settings cannot be changed offline, and an accountant does not see them', async () => {
  const { result } = await openSettings({ [`GET ${ai}/usage`]: () => reply(500) });
  await waitFor(() =>
    expect([result.current.credits.status, result.current.org?.status]).toEqual(['unavailable', 'offline']),
  );
  expect(await result.current.org?.save({ storageEnabled: true })).toMatchObject({
    error: { message: 'aiSettings_orgNeedsInternet' },
  });

  // An accountant still sees the page, but `org` is null and the company settings are not even
  // requested.
  const accountant = await openSettings({}, 'accountant');
  expect(accountant.result.current).toMatchObject({ visible: true, org: null });
  expect(accountant.service.calls()).not.toContain(`GET ${ai}/settings`);
});
