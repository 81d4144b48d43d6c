import { type SaveValue, useAskedValue } from '@/features/settings/useAskedValue';
import { ThemedSwitch, type ThemedSwitchProps } from '@/ui/controls/ThemedSwitch';

interface SavingSwitchProps extends Omit<ThemedSwitchProps, 'onChange'> {
  readonly save: SaveValue<boolean>;
}

/** A switch that saves at once. It moves when pressed, and moves back if the save fails. */
export function SavingSwitch({ value, save, ...control }: SavingSwitchProps) {
  const { shown, ask } = useAskedValue(value, save);
  return <ThemedSwitch value={shown} onChange={ask} {...control} />;
}
