import { Perm } from '@/domain/company/permissions';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { isDesktop } from '../device/isDesktop';
import type { PlainMessageId } from '../messages/useT';
import type { IconName } from '../theme/icons';
import type { CustomFieldEntity } from './customFields';
import { groupDescriptionId, groupLabelId, type SettingsLabel, settingLabelId } from './settingLabels';
import { notBuiltSettings } from './settingRows';

const groupIds = ['general', 'sales', 'purchases', 'items', 'parties', 'tax', 'printing', 'app'] as const;

type SettingsGroupId = (typeof groupIds)[number];

/**
 * The headings of the settings page. Each has one or more sections below it, e.g. one for a group of the settings
 * registry.
 */
export const settingsGroups = groupIds.map((id) => ({ id, label: `settingsHead_${id}` as const }));

export type SettingsSectionKind =
  | 'business'
  | 'firms'
  | 'devices'
  | 'registry'
  | 'prefixes'
  | 'paymentTerms'
  | 'charges'
  | 'docTerms'
  | 'customFields'
  | 'loyalty'
  | 'appearance'
  | 'assistant'
  | 'import'
  | 'printLayout'
  | 'printThermal'
  | 'printAssets'
  | 'keyboard'
  | 'about';

export interface SettingsSection {
  /** Other screens use this id in links to the section. */
  readonly id: string;
  readonly kind: SettingsSectionKind;
  readonly group: SettingsGroupId;
  readonly label: SettingsLabel;
  readonly description: SettingsLabel;
  readonly icon: IconName;
  /** Texts of the section's page by which a search also finds the section. */
  readonly searched?: readonly PlainMessageId[];
  /** The kind of record whose custom fields the section edits. */
  readonly entity?: CustomFieldEntity;
}

/**
 * Groups of the settings registry without a generic section. They are edited in a special section or on another screen.
 */
export const customRenderedGroups: readonly string[] = [
  'general',
  'appearance',
  'loyalty',
  'print',
  'thermal',
  'barcode',
];

export const registryGroupFeature: Readonly<Record<string, SettingsGroupId>> = {
  item: 'items',
  item_fields: 'items',
  tax: 'tax',
  party: 'parties',
  txn: 'general',
  godown: 'general',
  sale: 'sales',
  purchase: 'purchases',
  tally: 'general',
};

const registryIcons: Readonly<Record<string, IconName>> = {
  sync: 'refresh',
  inventory_2: 'package',
  playlist_add: 'layers',
  receipt_long: 'receipt',
  groups: 'users',
  receipt: 'receipt',
  shopping_cart: 'shopping-cart',
};

const registrySections = [...SettingsRegistry.groups]
  .sort((a, b) => a.order - b.order)
  .filter(({ key }) => !customRenderedGroups.includes(key) && SettingsRegistry.forGroup(key).length > 0)
  .map(
    ({ key, icon }): SettingsSection => ({
      id: key,
      kind: 'registry',
      group: registryGroupFeature[key] ?? 'general',
      label: groupLabelId(key),
      description: groupDescriptionId(key),
      icon: registryIcons[icon] ?? 'settings',
    }),
  );

function specialSection(
  kind: SettingsSectionKind,
  group: SettingsGroupId,
  icon: IconName,
  label: PlainMessageId,
  description: PlainMessageId,
): SettingsSection {
  return { id: kind, kind, group, label, description, icon };
}

const allSections: readonly SettingsSection[] = [
  specialSection('business', 'general', 'building', 'settings_business', 'settings_businessDesc'),
  specialSection('firms', 'general', 'building', 'settings_multiFirm', 'settings_multiFirmDesc'),
  specialSection('devices', 'general', 'smartphone', 'settings_devices', 'settings_devicesDesc'),
  ...registrySections,
  specialSection('prefixes', 'sales', 'receipt', 'settings_prefixes', 'settings_prefixesDesc'),
  specialSection('paymentTerms', 'sales', 'calendar', 'settings_paymentTerms', 'settings_paymentTermsDesc'),
  specialSection('charges', 'sales', 'truck', 'settings_charges', 'settings_chargesDesc'),
  specialSection('docTerms', 'sales', 'file-text', 'settings_docTerms', 'settings_docTermsDesc'),
  {
    ...specialSection('customFields', 'sales', 'tags', 'settings_invoiceFields', 'settings_invoiceFieldsDesc'),
    id: 'invoiceFields',
    entity: 'invoice',
  },
  { ...specialSection('customFields', 'items', 'tags', 'customFields', 'settings_customFieldsDesc'), entity: 'item' },
  {
    ...specialSection('customFields', 'parties', 'tags', 'settings_partyFields', 'settings_partyFieldsDesc'),
    id: 'partyFields',
    entity: 'party',
  },
  specialSection('loyalty', 'parties', 'gift', 'settingsGroup_loyalty', 'settingsGroupDesc_loyalty'),
  {
    ...specialSection('appearance', 'app', 'palette', 'settings_appearance', 'settings_appearanceDesc'),
    searched: ['settings_questions', 'settings_questionsStopped', 'settings_questionsAskAgain'],
  },
  specialSection('assistant', 'app', 'sparkles', 'aiSettings_title', 'aiSettings_desc'),
  specialSection('import', 'app', 'upload', 'import_title', 'import_desc'),
  {
    ...specialSection('printLayout', 'printing', 'file-text', 'settings_printLayout', 'settings_printLayoutDesc'),
    id: 'print',
  },
  {
    ...specialSection('printThermal', 'printing', 'printer', 'settings_printThermal', 'settings_printThermalDesc'),
    id: 'thermal',
  },
  specialSection('printAssets', 'printing', 'image', 'settings_printAssets', 'settings_printAssetsDesc'),
  specialSection('keyboard', 'app', 'keyboard', 'keyboardShortcuts', 'settings_keyboardDesc'),
  specialSection('about', 'app', 'info', 'settings_about', 'settings_aboutDesc'),
];

/** Puts the sections under their headings. A heading without sections is left out. */
export const groupSections = (sections: readonly SettingsSection[]) =>
  settingsGroups
    .map((group) => ({ ...group, sections: sections.filter((section) => section.group === group.id) }))
    .filter((group) => group.sections.length > 0);

interface Reader {
  readonly platformKind: string;
  readonly can: (permission: string) => boolean;
}

/** The sections of the settings page for this user and device, in the order shown. */
export function settingsSections({ platformKind, can }: Reader): SettingsSection[] {
  const listed: Partial<Record<SettingsSectionKind, boolean>> = {
    assistant: can(Perm.assistantUse),
    import: can(Perm.companyManage),
    keyboard: platformKind === 'web' || isDesktop({ kind: platformKind }),
  };
  return groupSections(allSections.filter(({ kind }) => listed[kind] ?? true)).flatMap((group) => group.sections);
}

interface SettingsIndexEntry {
  readonly sectionId: string;
  /** Null if the entry is a section. */
  readonly key: string | null;
  readonly label: SettingsLabel;
  readonly icon: IconName;
}

/** All sections and settings that can be found by name: first the sections, then the settings of the registry. */
export const settingsIndex = (sections: readonly SettingsSection[]): SettingsIndexEntry[] => [
  ...sections.map(({ id, label, icon }) => ({ sectionId: id, key: null, label, icon })),
  ...sections
    .filter(({ kind }) => kind === 'registry')
    .flatMap(({ id, icon }) =>
      SettingsRegistry.forGroup(id)
        .filter(({ key }) => !notBuiltSettings.includes(key))
        .map(({ key }) => ({ sectionId: id, key, label: settingLabelId(key), icon })),
    ),
];
