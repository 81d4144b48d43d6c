/*
 * Helpers for tests of the settings page. openSection prepares a test scope and its data, renders
 * the page on one section and returns handles to the database and the stored settings. The
 * functions at the end act on the rendered page through its labels and button names, as a user
 * would. They are asynchronous and have to be awaited.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, vi } from 'vitest';
import { AccentMirror } from '@/core/company/accent';
import type { CompanyData } from '@/core/company/companyContext';
import { openTestScope } from '@/core/company/testing';
import type { SettingValues } from '@/domain/settings/settingsRegistry';
import { useLocalSearchParams } from '@/ui/testing/router';
import { SettingsScreen } from './SettingsScreen';

/**
 * Taken from the parameter of openTestScope, so the two cannot drift apart. NonNullable removes
 * the undefined of an optional parameter, which an interface could not extend.
 */
type Changes = NonNullable<Parameters<typeof openTestScope>[0]>;

interface Opening extends Changes {
  readonly settings?: SettingValues;
  readonly fill?: (db: CompanyData['db']) => Promise<unknown>;
}

// The settings page is long, and finding a control by its role takes a while on a busy machine.
vi.setConfig({ testTimeout: 60_000 });

/** Opens the settings page of the test shop on one section. */
export async function openSection(section: string, { settings = {}, fill, ...changes }: Opening = {}) {
  const scope = await openTestScope(changes);
  const { db, repos, orgId, companyId } = scope.data;
  // Settings and extra rows are written before the page renders, so its first read already finds
  // them. The spy on getAll comes after both, so it does not count the reads of this preparation.
  await repos.settings.setMany({ orgId, companyId, values: settings });
  await fill?.(db);
  const getAll = vi.spyOn(db, 'getAll');
  useLocalSearchParams.mockReturnValue({ section });
  const page = (
    <>
      <AccentMirror />
      <SettingsScreen />
    </>
  );
  // Reads the database afresh on every call, so it shows what was really saved and not what the
  // page displays.
  const stored = async (key: string) => (await repos.settings.read(companyId))[key];
  return {
    ...scope,
    ...render(page, { wrapper: scope.wrapper }),
    db,
    getAll,
    stored,
    // Repeats the read until the value matches or the wait times out, since a press returns before
    // its write has finished.
    holds: (key: string, value: unknown) => waitFor(async () => expect(await stored(key)).toEqual(value)),
    /** Saves settings as if another device had changed them. */
    sync: (values: SettingValues) => repos.settings.setMany({ orgId, companyId, values }),
    // Rejects one write transaction only; the one after it reaches the real database again, so a
    // test can go on to a successful retry.
    failNextWrite: () => vi.spyOn(db, 'writeTransaction').mockRejectedValueOnce(new Error('disk full')),
  };
}

/**
 * The selector leaves out other elements that carry the same label.
 */
export const field = (label: string) =>
  screen.findByLabelText<HTMLInputElement>(label, { selector: 'input, textarea' });
/**
 * Replaces the whole text in one change event, without separate key presses.
 */
export const type = async (label: string, value: string) => fireEvent.change(await field(label), { target: { value } });
export const flip = async (label: string) => fireEvent.click(await field(label));
export const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
export const snackSays = (text: string | RegExp) => screen.findByText(text);
