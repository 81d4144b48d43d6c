import { useCompanyData } from '@/core/company/companyContext';
import { changedColumns } from '@/core/forms/changedColumns';
import type { PlainMessageId } from '@/core/messages/useT';
import type { SettingValue, SettingValues } from '@/domain/settings/settingsRegistry';
import { type CommandResult, refusal } from '../../shared/editing/saveResult';
import { useListWrite } from './useListWrite';

type Next<Entry> = (stored: readonly Entry[]) => readonly Entry[] | PlainMessageId;

export const positionOf = (list: readonly { readonly name: string }[], name = ''): number =>
  list.findIndex((entry) => entry.name.toLowerCase() === name.toLowerCase());

/**
 * Writes the changes that a form made to one entry into the list. `filled` is that entry as it was when the form was
 * opened.
 */
export const withEdit = <Entry extends object>(list: readonly Entry[], at: number, filled: Entry, typed: Entry) =>
  list.map((entry, place) => (place === at ? { ...entry, ...changedColumns(filled, typed) } : entry));

/**
 * Changes a setting that holds a list. `next` gets the stored list, not the one on the screen, since another device may
 * have changed it.
 */
export function useStoredList<Entry>(key: string, parse: (stored: unknown) => Entry[]) {
  const { orgId, companyId, repos } = useCompanyData();
  const { canManage, busy, write } = useListWrite();

  async function change(next: Next<Entry>, withIt?: SettingValues): Promise<CommandResult> {
    let refused: PlainMessageId | undefined;
    const result = await write(async () => {
      const changed = (stored: SettingValue) => {
        const list = next(parse(stored));
        if (typeof list !== 'string') return JSON.stringify(list);
        refused = list;
        return stored;
      };
      await repos.settings.change({ orgId, companyId, key }, changed, withIt);
      return {};
    });
    return refused ? refusal(refused) : result;
  }
  return { canManage, busy, change };
}
