import type { ReactNode } from 'react';
import type { ReadState } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import type { BarcodeGeneratorModel } from '@/features/printing/labels/useBarcodeGenerator';
import { batchCells, labelledBatchCells } from '@/features/stock/tracking/batchCells';
import { Button } from '@/ui/controls/Button';
import { SearchField } from '@/ui/fields/SearchField';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { SideBySide } from '@/ui/page/SideBySide';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';
import { RowCard } from '../../shared/lists/RowCard';
import { ChoiceRow } from './ChoiceRow';

function Choices({ read, none, children }: { read: ReadState; none: string; children: readonly ReactNode[] }) {
  if (read.error) return <ReadFailed error={read.error} retry={read.retry} />;
  if (read.isLoading) return <Loading />;
  return children.length === 0 ? <Text variant="muted">{none}</Text> : <RowCard>{children}</RowCard>;
}

/** Asks for the batch or serial number whose details the label shows. */
export function LabelPickSheets({ model }: { readonly model: BarcodeGeneratorModel }) {
  const t = useT();
  const { pick, batchDialog: batches, serialDialog: serials, batchCfg } = model;
  if (!pick) return null;

  const itemName = (
    <Text variant="muted" numberOfLines={2}>
      {model.form.item?.name}
    </Text>
  );
  const footer = (selectedId: string | null, save: () => void) => (
    <SideBySide>
      <Button variant="success" icon="check" label={t('save')} disabled={selectedId === null} onPress={save} />
    </SideBySide>
  );

  if (pick === 'serial') {
    const { selectedId } = serials;
    return (
      <Sheet
        key={pick}
        open
        title={t('barcode_serialTitle')}
        footer={footer(selectedId, serials.save)}
        onClose={serials.close}
      >
        {itemName}
        <Choices read={serials.read} none={t('barcode_noSerials')}>
          {serials.rows.map(({ id, serialNo }) => (
            <ChoiceRow
              key={id}
              id={id}
              kind="radio"
              label={serialNo}
              checked={id === selectedId}
              onPress={serials.select}
            />
          ))}
        </Choices>
      </Sheet>
    );
  }

  const { search, showOutOfStock, selectedId } = batches.state;
  const top = (
    <>
      {itemName}
      <SearchField placeholder={t('barcode_batchSearch')} value={search} onChangeText={batches.setSearch} />
      <SwitchRow label={t('barcode_showOutOfStock')} value={showOutOfStock} onChange={batches.setShowOutOfStock} />
    </>
  );
  return (
    <Sheet
      key={pick}
      open
      title={t('barcode_batchTitle')}
      top={top}
      footer={footer(selectedId, batches.save)}
      onClose={batches.close}
    >
      <Choices read={batches.read} none={t('barcode_noBatches')}>
        {batches.rows.map((batch) => (
          <ChoiceRow
            key={batch.id}
            id={batch.id}
            kind="radio"
            label={batch.batchNo || '-'}
            caption={labelledBatchCells(batchCells(batch, batchCfg), batchCfg.labels, [
              'mrp',
              'modelNo',
              'mfg',
              'exp',
            ]).join(' · ')}
            figure={batch.stock}
            figureCaption={t('barcode_currentQty')}
            checked={batch.id === selectedId}
            onPress={batches.select}
          />
        ))}
      </Choices>
    </Sheet>
  );
}
