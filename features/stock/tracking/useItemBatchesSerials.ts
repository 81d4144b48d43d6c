import { useMemo } from 'react';
import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { BatchSerialRepository } from '@/data/stock/batchSerialRepository';
import type { Decimal } from '@/domain/money/decimal';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { batchViews } from './batchCells';
import { unitsWithoutSerial } from './missingSerials';
import { useBatchSerialSettings } from './useBatchSerialSettings';

export interface TrackedItem {
  readonly id: string;
  readonly trackBatch: boolean;
  readonly trackSerial: boolean;
  readonly stock: Decimal | null;
  readonly conversionFactor: Decimal | null;
}

/**
 * An item's batches and serial numbers with their stock. They are still shown after the item was switched to another
 * kind of tracking.
 */
export function useItemBatchesSerials(item: TrackedItem | null) {
  const { companyId } = useCompanyData();
  const cfg = useBatchSerialSettings();
  const { godowns } = useSaleSettings();
  const batches = useRecordQuery(
    item && cfg.batch ? BatchSerialRepository.batchesQuery(companyId, item.id) : null,
    BatchSerialRepository.mapBatches,
  );
  const serials = useRecordQuery(
    item && cfg.serial ? BatchSerialRepository.serialsQuery(companyId, item.id) : null,
    BatchSerialRepository.mapSerials,
  );
  const withoutBatch = useRecordQuery(
    item?.trackBatch && cfg.batch ? BatchSerialRepository.withoutBatchQuery(item.id) : null,
    BatchSerialRepository.mapWithoutBatch,
  );
  const today = todayIso();
  const itemFactor = item?.conversionFactor?.toString() ?? null;
  return {
    showBatches: cfg.batch && (!!item?.trackBatch || batches.data.length > 0),
    showSerials: cfg.serial && (!!item?.trackSerial || serials.data.length > 0),
    ...allReads(batches, serials, withoutBatch),
    batches: useMemo(() => batchViews(batches.data, cfg, today), [batches.data, cfg, today]),
    serials: useMemo(
      () =>
        serials.data.map(({ id, serialNo, stock, godown, lastBill }) => ({
          ...{ id, serialNo, qty: stock, lastBill },
          godown: godowns && godown ? godown.name : null,
        })),
      [serials.data, godowns],
    ),
    unitsWithoutSerial: item?.trackSerial ? unitsWithoutSerial(item.stock, serials.data, itemFactor) : '0',
    withoutBatch: withoutBatch.data,
    labels: cfg.labels,
    columns: cfg.fields,
  };
}
