import { useT } from '@/core/messages/useT';
import {
  type BarcodeCell,
  type BarcodeRow,
  barcodeRowError,
  barcodeSlotCells,
} from '@/features/printing/labels/barcodeRows';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { SideBySide } from '@/ui/page/SideBySide';
import { Sheet } from '@/ui/sheets/Sheet';
import { slotLabel } from './slotLabel';

interface LabelRowSheetProps {
  readonly row: BarcodeRow;
  readonly onEdit: (key: string, cell: BarcodeCell, text: string) => void;
  readonly onClose: () => void;
}

/**
 * Edits the texts and number of labels in one row of the list. Changes apply while the user types. The sheet is open
 * while it is mounted.
 */
export function LabelRowSheet({ row, onEdit, onClose }: LabelRowSheetProps) {
  const t = useT();
  const edit = (cell: BarcodeCell) => (text: string) => onEdit(row.key, cell, text);
  const texts = [row.header, ...row.lines];
  const labelsError = barcodeRowError(row);
  const footer = (
    <SideBySide>
      <Button icon="check" label={t('barcode_done')} onPress={onClose} />
    </SideBySide>
  );
  return (
    <Sheet open title={row.itemName || row.code} footer={footer} onClose={onClose}>
      <FieldWithHelp label={t('barcode_itemName')}>
        <Input value={row.itemName} onChangeText={edit('itemName')} />
      </FieldWithHelp>
      <FieldWithHelp label={t('barcode_labels')} error={labelsError ? t(labelsError) : undefined}>
        <NumberInput
          inputMode="numeric"
          value={row.labels}
          invalid={labelsError !== null}
          onChangeText={edit('labels')}
        />
      </FieldWithHelp>
      {barcodeSlotCells.map((cell, slot) => (
        <FieldWithHelp key={cell} label={slotLabel(t, slot)}>
          <Input value={texts[slot]} onChangeText={edit(cell)} />
        </FieldWithHelp>
      ))}
    </Sheet>
  );
}
