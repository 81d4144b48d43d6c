import type { SettingsSection } from '@/core/settings/settingsSections';
import { RegistrySection } from './registry/RegistrySection';

/** What a section shows under its title: a column of groups, notes and buttons. */
export function SectionBody({ section }: { readonly section: SettingsSection }) {
  switch (section.kind) {
    case 'registry':
      return <RegistrySection group={section.id} />;
    default:
      return null;
  }
}
