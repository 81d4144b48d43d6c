import type { DocType } from '@/domain/documents/documentTypes';
import type { ActivityLabels } from '../activity/activityChanges';
import type { Membership, User } from '../api/records';
import type { AssistantCapability } from '../assistant/capabilities';
import type { Locale } from '../messages/locales';
import type { Destination } from '../navigation/destinations';
import type { SettingsLabel } from '../settings/settingLabels';
import type { IconName } from '../theme/icons';
import type { ThemeMode } from '../theme/tokens';

/** An area that the user may open, with those of its tabs that the company uses. */
export interface ShellNavEntry extends Destination {
  readonly primaryOnPhone: boolean;
  /** What waits there for the user; null for nothing. */
  readonly badge: number | null;
}

/** Something that the user can ask for by name. It opens a path or runs an action. */
export interface ShellCommand {
  readonly id: string;
  readonly label: SettingsLabel;
  readonly icon: IconName;
  readonly group: 'navigate' | 'actions' | 'preferences' | 'settings';
  /** Of the shortcut registry. */
  readonly shortcut?: string;
  readonly href?: string;
  readonly action?: () => void;
  /** What a command of the settings leads to; a whole section has no key. */
  readonly setting?: { readonly section: string; readonly key?: string };
  /** Says where a setting is found. */
  readonly hint?: SettingsLabel;
}

/** What a module of the product brings into the frame of the app. */
export interface ShellModuleRuntime {
  readonly id: string;
  readonly commands: readonly ShellCommand[];
  /** The types of documents that the company has turned on. */
  readonly documents?: Readonly<Partial<Record<DocType, boolean>>>;
  readonly godowns?: boolean;
  readonly itemsEnabled?: boolean;
  readonly activityLabels?: ActivityLabels;
  /** The tools that the assistant has through this module. */
  readonly capabilities?: readonly AssistantCapability[];
}

/** The frame around all screens of a company: where one can go, what one can ask for, and how the app looks. */
export interface ShellModel {
  readonly company: Membership | null;
  readonly user: User | null;
  /** Signed in from what the device remembers; the service has not answered. */
  readonly offlineSession: boolean;
  readonly nav: readonly ShellNavEntry[];
  readonly home: string;
  readonly commands: readonly ShellCommand[];

  readonly themeMode: ThemeMode;
  readonly setThemeMode: (mode: ThemeMode) => void;
  readonly toggleSunlight: () => void;
  readonly isSunlight: boolean;
  /** Null while the app follows the device's language. */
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
