import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { rangeText } from '@/features/reports/model/reportPeriods';
import type { StockTransferList } from '@/features/stock/transfers/useStockTransfers';
import { Chip } from '@/ui/controls/Chip';
import { Wrap } from '@/ui/page/Wrap';
import { ChoiceChip } from '../../reports/head/ChoiceChip';
import { ReportActions } from '../../reports/head/ReportActions';
import { PeriodOptions } from '../../reports/sheets/PeriodSheet';
import { ListHead } from '../../shared/lists/ListHead';

/** Period and godown filter of the list of transfers, with buttons to print and export it. */
export function ListFilters({ list }: { readonly list: StockTransferList }) {
  const t = useT();
  const [choosing, setChoosing] = useState(false);
  const period = list.periods.find(({ id }) => id === list.period);
  return (
    <ListHead>
      <Wrap label={t('items_filters')}>
        <Chip
          on
          opens
          icon="calendar"
          label={`${period ? t(period.label) : ''} · ${rangeText(list.range)}`}
          onPress={() => setChoosing(true)}
        />
        <ChoiceChip
          icon="warehouse"
          title={t('godown')}
          any={t('xferStock_allGodowns')}
          options={list.godowns.map(({ id, name }) => ({ id, label: name }))}
          value={list.godownId ?? ''}
          onPick={(id) => list.setGodown(id || null)}
        />
      </Wrap>
      {list.report.allowed && <ReportActions report={list.report} />}
      {choosing && <PeriodOptions title={t('xferStock_period')} report={list} onClose={() => setChoosing(false)} />}
    </ListHead>
  );
}
