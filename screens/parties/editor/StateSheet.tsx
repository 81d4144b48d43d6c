import { useT } from '@/core/messages/useT';
import { gstStates } from '@/domain/gst/stateCodes';
import { OptionSheet, type OptionSheetProps } from '@/ui/sheets/OptionSheet';

const options = gstStates.map(([code, name]) => ({ value: code, label: name, subtitle: code }));

export function StateSheet(sheet: Omit<OptionSheetProps, 'title' | 'options'>) {
  return <OptionSheet title={useT()('parties_state')} options={options} {...sheet} />;
}
