import { Platform } from 'react-native';
import { useT } from '@/core/messages/useT';
import { LOCK_DAY_SETTING } from '@/core/settings/coerceSettingValue';
import { nameOrOwnWord, typedName, usualName } from '@/core/settings/ownWords';
import type { RegistryRow } from '@/core/settings/useRegistrySettings';
import { type SaveValue, useAskedValue } from '@/features/settings/useAskedValue';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { Segmented } from '@/ui/controls/Segmented';
import { Wrap } from '@/ui/page/Wrap';
import { SavingSwitch } from '../blocks/SavingSwitch';
import { Stepper } from './Stepper';
import { DaySetting, TextSetting } from './TextSetting';

interface SettingControlProps {
  readonly row: RegistryRow;
  readonly save: SaveValue<unknown>;
}

// Wraps the chips in a browser: a mouse can't swipe through a row of forty units.
const Chips = Platform.OS === 'web' ? Wrap : ChipRow;

function Choice({ row, save }: SettingControlProps) {
  const t = useT();
  const { shown, ask } = useAskedValue(String(row.value), save);
  const { choices, disabled } = row;
  if (!choices) {
    const options = row.options.map(({ value, label }) => ({ id: value, label: t(label) }));
    return <Segmented label={t(row.label)} value={shown} options={options} disabled={disabled} onChange={ask} />;
  }
  return (
    <Chips label={t(row.label)}>
      {[{ value: '', label: t('settings_notSet') }, ...choices].map(({ value, label }) => (
        <Chip key={value} radio label={label} on={value === shown} disabled={disabled} onPress={() => ask(value)} />
      ))}
    </Chips>
  );
}

export function SettingControl({ row, save }: SettingControlProps) {
  const t = useT();
  const control = { label: t(row.label), disabled: row.disabled, save };
  if (row.type === 'bool') return <SavingSwitch {...control} value={row.value === true} />;
  if (row.type === 'int')
    return <Stepper {...control} value={Number(row.value)} min={row.min ?? 0} max={row.max ?? 99} />;
  if (row.type === 'enum' || row.choices) return <Choice row={row} save={save} />;
  const usual = usualName(row.key, t);
  if (usual !== null) {
    const saveName = (typed: string) => save(typedName(row.key, typed, t));
    return (
      <TextSetting {...control} value={nameOrOwnWord(row.key, String(row.value), t)} save={saveName} blank={usual} />
    );
  }
  const Field = row.key === LOCK_DAY_SETTING ? DaySetting : TextSetting;
  return <Field {...control} value={nameOrOwnWord(row.key, String(row.value), t)} />;
}
