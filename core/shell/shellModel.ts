import type { DocType } from '@/domain/documents/documentTypes';
import type { ActivityLabels } from '../activity/activityChanges';
import type { Membership, User } from '../api/records';
import type { AssistantCapability } from '../assistant/capabilities';
import type { Locale } from '../messages/locales';
import type { Destination } from '../navigation/destinations';
import type { SettingsLabel } from '../settings/settingLabels';
import type { IconName } from '../theme/icons';
import type { ThemeMode } from '../theme/tokens';

/** An area of the app that the user may open, with the tabs that the company uses. */
export interface ShellNavEntry extends Destination {
  readonly primaryOnPhone: boolean;
  /** Number of entries that need the user's attention. Null if there are none. */
  readonly badge: number | null;
}

/** A command that a command palette can offer. Nearly all commands open a path or run an action. */
export interface ShellCommand {
  readonly id: string;
  readonly label: SettingsLabel;
  readonly icon: IconName;
  readonly group: 'navigate' | 'actions' | 'preferences' | 'settings';
  /** Id in the shortcut registry. */
  readonly shortcut?: string;
  readonly href?: string;
  readonly action?: () => void;
  /** The setting that the command opens. `key` is absent if it opens a whole section. */
  readonly setting?: { readonly section: string; readonly key?: string };
  /** Shown beside the label, e.g. the name of the section that contains the setting. */
  readonly hint?: SettingsLabel;
}

/** What a module, such as billing, adds to the app, e.g. commands. */
export interface ShellModuleRuntime {
  readonly id: string;
  readonly commands: readonly ShellCommand[];
  /** The types of documents that the company has turned on. */
  readonly documents?: Readonly<Partial<Record<DocType, boolean>>>;
  readonly godowns?: boolean;
  readonly itemsEnabled?: boolean;
  readonly activityLabels?: ActivityLabels;
  /** Tools that this module gives the assistant. */
  readonly capabilities?: readonly AssistantCapability[];
}

/** Everything around a company's screens, e.g. the navigation and the theme. */
export interface ShellModel {
  readonly company: Membership | null;
  readonly user: User | null;
  /** The service has not answered yet, so the user comes from the profile stored on this device. */
  readonly offlineSession: boolean;
  readonly nav: readonly ShellNavEntry[];
  readonly home: string;
  readonly commands: readonly ShellCommand[];

  readonly themeMode: ThemeMode;
  readonly setThemeMode: (mode: ThemeMode) => void;
  readonly toggleSunlight: () => void;
  readonly isSunlight: boolean;
  /** Null if the user has chosen no language. */
  readonly locale: Locale | null;
  readonly setLocale: (locale: Locale) => void;
  readonly showShortcuts: boolean;
  readonly setShowShortcuts: (shown: boolean) => void;
  readonly sidebarCollapsed: boolean;
  readonly toggleSidebar: () => void;
  readonly navGroupOpen: (group: string) => boolean;
  readonly setNavGroupOpen: (group: string, open: boolean) => void;
  readonly signOut: () => Promise<void>;
}
