import { useT } from '@/core/messages/useT';
import type { StockTransferForm } from '@/features/stock/transfers/useStockTransferForm';
import { Segmented } from '@/ui/controls/Segmented';

interface UnitSwitchProps {
  readonly units: StockTransferForm['rows'][number]['units'];
  readonly unit: string;
  readonly onChange: (unit: string) => void;
}

/** Switches between an item's two units. Renders nothing for an item with one unit. */
export function UnitSwitch({ units, unit, onChange }: UnitSwitchProps) {
  const t = useT();
  if (!units) return null;
  const options = [units.base, units.secondary].map((code) => ({ id: code, label: code }));
  return <Segmented label={t('sales_colUnit')} options={options} value={unit} onChange={onChange} />;
}
