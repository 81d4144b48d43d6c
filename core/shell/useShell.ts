import { useMemo } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { useCurrentMembership, usePlatform, usePrefs, useSession } from '../app/accessors';
import { usePermissions } from '../company/permissions';
import { useProduct } from '../products/productProvider';
import { settingsSections } from '../settings/settingsSections';
import { fixedCommands, navigationCommands, settingsCommands } from './shellCommands';
import type { ShellModel, ShellModuleRuntime } from './shellModel';
import { homeOf, moduleFacts, shellDestinations, shellNav, withRejections } from './shellNav';

export interface ShellOptions {
  /** Number of entries in the inbox of refused changes. */
  readonly rejections?: number;
}

const noModules: readonly ShellModuleRuntime[] = [];

export function useShell(
  { rejections = 0 }: ShellOptions = {},
  modules: readonly ShellModuleRuntime[] = noModules,
): ShellModel {
  const platform = usePlatform();
  const product = useProduct();
  const { can } = usePermissions();
  const company = useCurrentMembership();
  const session = useSession(useShallow(({ me, offline, signOut }) => ({ user: me?.user ?? null, offline, signOut })));
  const prefs = usePrefs(
    useShallow((state) => ({
      themeMode: state.themeMode,
      setThemeMode: state.setThemeMode,
      toggleSunlight: state.toggleSunlight,
      locale: state.locale,
      setLocale: state.setLocale,
      showShortcuts: state.showShortcuts,
      setShowShortcuts: state.setShowShortcuts,
      sidebarCollapsed: state.sidebarCollapsed,
      setSidebarCollapsed: state.setSidebarCollapsed,
      navClosed: state.navClosed,
      setNavGroupOpen: state.setNavGroupOpen,
    })),
  );
  const { user, offline, signOut } = session;
  const { setSidebarCollapsed, navClosed, ...modelPrefs } = prefs;

  const facts = useMemo(() => moduleFacts(modules), [modules]);
  const areas = useMemo(() => shellDestinations(product, can, facts), [product, can, facts]);
  const nav = useMemo(
    () => withRejections(shellNav(areas, product, can, facts), rejections),
    [areas, product, can, facts, rejections],
  );
  const commands = useMemo(
    () => [
      ...navigationCommands(areas, can),
      ...modules.flatMap((module) => module.commands),
      ...fixedCommands({ ...prefs, signOut }, platform.reload && (() => platform.reload?.())),
      ...settingsCommands(settingsSections({ platformKind: platform.kind, can })),
    ],
    [areas, can, modules, prefs, signOut, platform],
  );

  return {
    ...modelPrefs,
    company,
    user,
    offlineSession: offline,
    nav,
    home: homeOf(nav),
    commands,
    isSunlight: prefs.themeMode === 'sunlight',
    toggleSidebar: () => setSidebarCollapsed(!prefs.sidebarCollapsed),
    navGroupOpen: (group) => !navClosed.includes(group),
    signOut,
  };
}
