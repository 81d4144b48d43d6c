import { stateOptions } from '@/core/messages/gstNames';
import { useT } from '@/core/messages/useT';
import { OptionSheet, type OptionSheetProps } from '@/ui/sheets/OptionSheet';

export function StateSheet(sheet: Omit<OptionSheetProps, 'title' | 'options'>) {
  const t = useT();
  return <OptionSheet title={t('parties_state')} options={stateOptions(t)} {...sheet} />;
}
