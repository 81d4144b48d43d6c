import type { PermissionTest } from '../navigation/destinationRules';
import type { Destination } from '../navigation/destinations';
import { paths } from '../navigation/paths';
import { type SettingsSection, settingsIndex } from '../settings/settingsSections';
import type { ShellCommand, ShellModel } from './shellModel';

/**
 * Commands that open each area and tab, and commands that add a record. The user gets only those that their permissions
 * allow.
 */
export function navigationCommands(areas: readonly Destination[], can: PermissionTest): readonly ShellCommand[] {
  const tabs = areas.flatMap((area) => (area.children ?? []).map((tab) => ({ area, tab, id: `${area.id}.${tab.id}` })));
  return [
    ...areas.map(({ id, label, icon, shortcut, path }): ShellCommand => {
      return { id: `go.${id}`, label, icon, group: 'navigate', shortcut, href: path };
    }),
    ...tabs
      .filter(({ area, tab }) => tab.path !== area.path)
      .map(({ area, tab, id }): ShellCommand => {
        return { id: `go.${id}`, label: tab.label, icon: area.icon, group: 'navigate', href: tab.path };
      }),
    ...tabs.flatMap(({ tab: { add }, id }): ShellCommand[] => {
      if (!add || !can(add.perm)) return [];
      return [{ id: `add.${id}`, label: add.label, icon: 'plus', group: 'actions', href: add.path }];
    }),
  ];
}

type Switches = Pick<
  ShellModel,
  'toggleSunlight' | 'setThemeMode' | 'locale' | 'setLocale' | 'showShortcuts' | 'setShowShortcuts' | 'signOut'
>;

/** Commands for the app itself, e.g. to change its theme. `reload` is absent if the device cannot reload the app. */
export function fixedCommands(switches: Switches, reload?: () => void): readonly ShellCommand[] {
  const { toggleSunlight, setThemeMode, locale, setLocale, showShortcuts, setShowShortcuts, signOut } = switches;
  const isHindi = locale === 'hi';
  return [
    {
      id: 'company.switch',
      label: 'switchCompany',
      icon: 'building',
      group: 'actions',
      shortcut: 'shell.switchCompany',
      href: paths.companies,
    },
    {
      id: 'pref.sunlight',
      label: 'sc_toggleSunlight',
      icon: 'sun',
      group: 'preferences',
      shortcut: 'shell.sunlight',
      action: toggleSunlight,
    },
    {
      id: 'pref.dark',
      label: 'theme_dark',
      icon: 'moon',
      group: 'preferences',
      action: () => setThemeMode('dark'),
    },
    {
      id: 'pref.light',
      label: 'theme_light',
      icon: 'sun',
      group: 'preferences',
      action: () => setThemeMode('light'),
    },
    {
      id: 'pref.system',
      label: 'theme_system',
      icon: 'monitor',
      group: 'preferences',
      action: () => setThemeMode('system'),
    },
    {
      id: 'pref.lang',
      label: isHindi ? 'lang_en' : 'lang_hi',
      icon: 'languages',
      group: 'preferences',
      action: () => setLocale(isHindi ? 'en' : 'hi'),
    },
    {
      id: 'pref.shortcuts',
      label: showShortcuts ? 'hideShortcutBadges' : 'showShortcutBadges',
      icon: 'keyboard',
      group: 'preferences',
      action: () => setShowShortcuts(!showShortcuts),
    },
    // Has no action, so a command palette must open the list of shortcuts itself.
    {
      id: 'help.shortcuts',
      label: 'keyboardShortcuts',
      icon: 'keyboard',
      group: 'actions',
      shortcut: 'shell.shortcuts',
    },
    { id: 'auth.logout', label: 'logout', icon: 'log-out', group: 'actions', action: () => void signOut() },
    ...(reload
      ? [
          {
            id: 'app.reload',
            label: 'reloadApp',
            icon: 'refresh',
            group: 'actions',
            shortcut: 'shell.reload',
            action: reload,
          } as const,
        ]
      : []),
  ];
}

/** Commands that open the sections of the settings, then those that open single settings. */
export function settingsCommands(sections: readonly SettingsSection[]): readonly ShellCommand[] {
  const labels = new Map(sections.map(({ id, label }) => [id, label]));
  return settingsIndex(sections).map(({ sectionId: section, key, label, icon }): ShellCommand => {
    const command = { label, icon, group: 'settings', href: paths.settingsSection(section) } as const;
    if (key === null) return { ...command, id: `settings.${section}`, setting: { section }, hint: 'settings' };
    return { ...command, id: `settings.${section}.${key}`, setting: { section, key }, hint: labels.get(section) };
  });
}
