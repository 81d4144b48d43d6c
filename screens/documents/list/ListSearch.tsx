/*
 * Draws the controls above a list of documents: the search field, the sort button, the filter
 * chips, the count of results and the export tools. The filter state belongs to the SalesList
 * object, which every part receives and changes through its setters. The only state kept here is
 * whether the sort sheet is open. That sheet also holds the choice of godown, so the sort button
 * and the godown chip both open it.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { docTypeLabels } from '@/features/documents/labels';
import type { SalesList } from '@/features/documents/list/useSalesList';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { SearchField } from '@/ui/fields/SearchField';
import { Wrap } from '@/ui/page/Wrap';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { Text } from '@/ui/text/Text';
import { useShortWindow } from '@/ui/theme/useShortWindow';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { FirmFilterChip } from '../../shared/firms/FirmFilterChip';
import { ColumnFilterChip } from '../../shared/lists/ColumnFilterChip';
import { ColumnFilterSheet } from '../../shared/lists/ColumnFilterSheet';
import { PeriodChip } from '../../shared/lists/PeriodChip';
import { ListExportTools } from './ListExportTools';
import { ListChange } from './ListTotals';

interface ListProps {
  readonly list: SalesList;
}

const searchStyles = themed(({ space }) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  rest: { flex: 1 },
  clear: { alignSelf: 'flex-start' },
}));

/**
 * One sheet serves two choices: the sort order as its options, and the godown as extra content
 * below its own label. Without branches the extra content is false, and only the sort order is
 * offered.
 */
function SortSheet({ list, onClose }: ListProps & { readonly onClose: () => void }) {
  const t = useT();
  const { filter, sortOptions, branches, setBranch } = list;
  const godowns = branches.length > 0 && (
    <FieldWithHelp label={t('godown')}>
      <Wrap label={t('godown')}>
        <Chip on={filter.branchId === null} label={t('sales_allGodowns')} onPress={() => setBranch(null)} />
        {branches.map(({ id, name }) => (
          <Chip key={id} on={id === filter.branchId} icon="warehouse" label={name} onPress={() => setBranch(id)} />
        ))}
      </Wrap>
    </FieldWithHelp>
  );
  return (
    <OptionSheet
      open
      title={t('items_sort')}
      options={sortOptions.map(({ id, label }) => ({ value: id, label: t(label) }))}
      value={filter.sort}
      onPick={(value) => list.setSort(sortOptions.find(({ id }) => id === value)?.id ?? filter.sort)}
      onClose={onClose}
      extra={godowns}
    />
  );
}

/**
 * Holds the chips for period, firm, godown, status and table columns. The column chips share one
 * sheet: editColumn records which column is being edited, and null closes the sheet.
 */
function Filters({ list, onGodown }: ListProps & { readonly onGodown: () => void }) {
  const t = useT();
  const { filter, cf, filterColumns, editedColumn, editColumn } = list;
  // Undefined when no godown is chosen, and also when the chosen one is not among the branches;
  // the chip is left out in both cases.
  const godown = list.branches.find(({ id }) => id === filter.branchId);
  return (
    <>
      <ChipRow label={t('items_filters')}>
        <PeriodChip period={filter.period} onChange={list.setPeriod} />
        <FirmFilterChip {...list.firmFilter} value={filter.firmId} onChange={list.setFirm} />
        {/* Shows the godown that was chosen in the sheet. Without this chip, nothing would tell that the list and its
            totals are filtered by godown. */}
        {godown && <Chip on opens icon="warehouse" label={godown.name} onPress={onGodown} />}
        {list.statusOptions.map(({ id, label, icon }) => (
          <Chip key={id} on={id === filter.status} label={t(label)} icon={icon} onPress={() => list.setStatus(id)} />
        ))}
        {list.tableColumns.map((id) => (
          <ColumnFilterChip key={id} col={filterColumns[id]} current={cf.get(id)} onPress={() => editColumn(id)} />
        ))}
      </ChipRow>
      {editedColumn && (
        <ColumnFilterSheet
          col={filterColumns[editedColumn]}
          current={cf.get(editedColumn)}
          onApply={(next) => cf.set(editedColumn, next)}
          onClose={() => editColumn(null)}
        />
      )}
    </>
  );
}

/** Search, sort order and filters of a list of documents, with the number of documents found. */
export function ListSearch({ list }: ListProps) {
  const styles = useStyles(searchStyles);
  const t = useT();
  // Shared by the sort button and the godown chip, which both open the same sheet.
  const [sorting, setSorting] = useState(false);
  const short = useShortWindow();
  const { filter, cf } = list;
  const { search, showing } = docTypeLabels(list.docType, list.family);
  // Falls back to the label for sorting by date when the current sort is not among the options, so
  // the button's accessibility label and the caption are never without a name.
  const sortLabel = t(list.sortOptions.find(({ id }) => id === filter.sort)?.label ?? 'sales_sortDate');
  // The last line has one stretching element, which pushes the sort caption and the export tools
  // to the end. Normally that is the count. In a short window the count keeps its natural width,
  // and the change since the previous period takes the free room, because ListTotals leaves it out
  // there. The count is a single space while loading or after an error, so that the line keeps its
  // height without claiming a number.
  return (
    <>
      <View style={styles.line}>
        <View style={styles.rest}>
          <SearchField value={filter.search} onChangeText={list.setSearch} placeholder={t(search)} />
        </View>
        <Button
          variant="secondary"
          icon="filter"
          accessibilityLabel={`${t('items_sort')}: ${sortLabel}`}
          onPress={() => setSorting(true)}
        />
      </View>
      <Filters list={list} onGodown={() => setSorting(true)} />
      {cf.anyActive && (
        <Button
          variant="ghost"
          icon="x"
          label={t('items_clearFilters')}
          style={styles.clear}
          onPress={list.clearFilters}
        />
      )}
      <View style={styles.line}>
        <Text variant="caption" style={!short && styles.rest}>
          {list.isLoading || list.error ? ' ' : t(showing, { count: list.total })}
        </Text>
        {short && (
          <View style={styles.rest}>
            <ListChange list={list} />
          </View>
        )}
        <Text variant="caption">{sortLabel}</Text>
        <ListExportTools list={list} />
      </View>
      {sorting && <SortSheet list={list} onClose={() => setSorting(false)} />}
    </>
  );
}
