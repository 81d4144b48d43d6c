/*
 * Picks the component that shows a settings section, going by the section's kind. Two kinds need
 * data from the section and are handled first. The others take no props and are looked up in a
 * table.
 */
import type { ComponentType } from 'react';
import { useT } from '@/core/messages/useT';
import type { SettingsSection, SettingsSectionKind } from '@/core/settings/settingsSections';
import { Note } from '@/ui/text/Note';
import { AboutSection } from './app/AboutSection';
import { AppearanceSection } from './app/AppearanceSection';
import { KeyboardSection } from './app/KeyboardSection';
import { AssistantSection } from './assistant/AssistantSection';
import { BusinessSection } from './company/BusinessSection';
import { DevicesSection } from './company/DevicesSection';
import { FirmsSection } from './company/FirmsSection';
import { LoyaltySection } from './company/LoyaltySection';
import { CustomFieldsSection } from './fields/CustomFieldsSection';
import { ChargesSection } from './lists/ChargesSection';
import { DocTermsSection } from './lists/DocTermsSection';
import { PaymentTermsSection } from './lists/PaymentTermsSection';
import { PrefixesSection } from './lists/PrefixesSection';
import { PrintAssetsSection } from './printing/PrintAssetsSection';
import { PrintLayoutSection } from './printing/PrintLayoutSection';
import { PrintThermalSection } from './printing/PrintThermalSection';
import { RegistrySection } from './registry/RegistrySection';

function ImportNotice() {
  return (
    <Note icon="info" tone="info">
      {useT()('import_notHere')}
    </Note>
  );
}

/**
 * The key type demands an entry for each kind except the two excluded ones. A new kind therefore
 * fails to compile until it is added here, or is excluded and gets its own branch in
 * `SectionBody`.
 */
const bodies: Record<Exclude<SettingsSectionKind, 'registry' | 'customFields'>, ComponentType> = {
  business: BusinessSection,
  firms: FirmsSection,
  devices: DevicesSection,
  prefixes: PrefixesSection,
  paymentTerms: PaymentTermsSection,
  charges: ChargesSection,
  docTerms: DocTermsSection,
  loyalty: LoyaltySection,
  printLayout: PrintLayoutSection,
  printThermal: PrintThermalSection,
  printAssets: PrintAssetsSection,
  appearance: AppearanceSection,
  assistant: AssistantSection,
  import: ImportNotice,
  keyboard: KeyboardSection,
  about: AboutSection,
};

/** The content of a settings section, without its title. */
export function SectionBody({ section: { kind, id, entity } }: { readonly section: SettingsSection }) {
  // The section's id doubles as the registry group, so changing such an id also changes which
  // group is shown.
  if (kind === 'registry') return <RegistrySection group={id} />;
  if (kind === 'customFields') return <CustomFieldsSection entity={entity} />;
  // Must stay below the two returns, which narrow `kind` to the keys of the table. The capital
  // letter matters too: JSX would take `<body />` for a built-in element and not for this
  // variable.
  const Body = bodies[kind];
  return <Body />;
}
