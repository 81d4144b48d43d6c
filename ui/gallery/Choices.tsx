/*
 * Shows the app's choice controls side by side with sample texts. They all read and set one state,
 * so a pick in one shows in the others that list the same option. The lists are cut to different
 * lengths, with and without icons, to show each layout.
 */
import { useState } from 'react';
import type { IconName } from '@/core/theme/icons';
import { Chip } from '../controls/Chip';
import { HubTabs } from '../controls/HubTabs';
import { Segmented } from '../controls/Segmented';
import { Section } from '../page/Section';
import { Wrap } from '../page/Wrap';
import type { Samples } from './samples';

/**
 * `satisfies` checks that each id is a key of `Samples`, which `texts[id]` below relies on, while
 * `as const` keeps the literal types.
 */
const modes = [
  ['cash', 'banknote'],
  ['upi', 'smartphone'],
  ['bank', 'landmark'],
  ['card', 'credit-card'],
  ['cheque', 'file-text'],
] as const satisfies readonly (readonly [keyof Samples, IconName])[];

export function Choices({ texts }: { texts: Samples }) {
  // May hold an id that a shorter list lacks: after `'cheque'`, the fifth mode, is picked in the
  // full list, none of the four chips is on.
  const [value, setValue] = useState<string>('cash');
  const options = modes.map(([id, icon]) => ({ id: id as string, label: texts[id], icon }));
  const choice = { value, onChange: setValue, label: texts.cash };
  const plain = options.map(({ id, label }) => ({ id, label }));
  return (
    <Section title={texts.cash} hint={texts.phoneHint}>
      <Wrap>
        {options.slice(0, 4).map(({ id, label, icon }) => (
          <Chip key={id} on={id === value} label={label} icon={icon} onPress={() => setValue(id)} />
        ))}
      </Wrap>
      <Segmented {...choice} options={options.slice(0, 2)} />
      <Segmented {...choice} options={options.slice(0, 3)} />
      <Segmented {...choice} options={plain.slice(0, 3)} />
      <Segmented {...choice} options={options.slice(0, 4)} />
      <Segmented {...choice} options={options} />
      <Segmented {...choice} disabled options={plain.slice(0, 2)} />
      <HubTabs {...choice} options={options} />
    </Section>
  );
}
