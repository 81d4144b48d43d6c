import { useMemo, useState } from 'react';
import { usePlatform } from '../app/accessors';
import { usePermissions } from '../company/permissions';
import { useT } from '../messages/useT';
import { boundShortcuts } from '../shortcuts/boundShortcuts';
import { useLayoutClass } from '../theme/accessors';
import { searchSettings } from './settingsSearch';
import { groupSections, settingsSections } from './settingsSections';

interface SettingsScreenOptions {
  /** Id of the open section, or null for none. If absent, the hook itself stores which section is open. */
  readonly section?: string | null;
  readonly onSectionChange?: (id: string | null) => void;
}

export type SettingsScreenModel = ReturnType<typeof useSettingsScreen>;

/** The list of sections, the search, and the open section of the settings page. */
export function useSettingsScreen({ section, onSectionChange }: SettingsScreenOptions = {}) {
  const t = useT();
  const { kind: platformKind } = usePlatform();
  const { can } = usePermissions();
  const split = useLayoutClass() !== 'compact';
  const [chosen, choose] = useState<string | null>(null);
  const [search, setSearch] = useState('');

  const sections = useMemo(
    () =>
      settingsSections({ platformKind, can }).filter(
        ({ kind }) => kind !== 'keyboard' || boundShortcuts(platformKind).length > 0,
      ),
    [platformKind, can],
  );
  const results = useMemo(() => searchSettings(sections, search, t), [sections, search, t]);
  const visibleSections = results?.sections ?? sections;

  const requested = section === undefined ? chosen : section;
  const active = sections.find(({ id }) => id === requested) ?? (split ? sections[0] : null) ?? null;
  const select = onSectionChange ?? choose;

  return {
    split,
    visibleSections,
    visibleGroups: groupSections(visibleSections),
    activeId: active?.id ?? null,
    active,
    showPage: active !== null,
    search,
    setSearch,
    results,
    select: (id: string) => select(id),
    back: () => select(null),
  };
}
