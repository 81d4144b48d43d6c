/*
 * Draws the chips that narrow a report: one row for its parameters and one for its column filters,
 * with help texts for the toggles in between. Each chip takes its value from the `report` model
 * and writes changes back through it, so no filter value is stored here. The party and item chips
 * are different: they call `onPick` with their kind, and the parent opens the search sheet. The
 * one piece of local state is the id of the column whose filter sheet is being edited.
 */
import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { namedOption } from '@/features/reports/model/reportFilters';
import type { ReportControl } from '@/features/reports/run/reportControls';
import type { ReportModel } from '@/features/reports/run/useReport';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { Text } from '@/ui/text/Text';
import { FirmFilterChip } from '../../shared/firms/FirmFilterChip';
import { ColumnFilterChip } from '../../shared/lists/ColumnFilterChip';
import { ColumnFilterSheet } from '../../shared/lists/ColumnFilterSheet';
import { type PickedKind, pickedKinds, pickedRecord } from '../sheets/RecordPickSheet';
import { ChoiceChip } from './ChoiceChip';

interface WithReport {
  readonly report: ReportModel;
}

/**
 * Draws one control of the report by its kind: a `select` becomes a chip with a list of options,
 * and any other kind becomes an on/off chip.
 */
function ControlChip({ report, control }: WithReport & { readonly control: ReportControl }) {
  const t = useT();
  const { id, value, label, required, anyLabel, options } = control;
  const set = (next: string) => report.setFilter(id, next);
  if (control.kind === 'select') {
    // A required control gets no label for "any", because it must keep one of its options.
    const any = required ? undefined : t(anyLabel);
    const help = control.help && t(control.help);
    return (
      <ChoiceChip icon="filter" title={t(label)} any={any} options={options} value={value} help={help} onPick={set} />
    );
  }
  // A toggle is stored as text: '1' means on, and any other value counts as off. Pressing it
  // writes '1' or an empty text, so a check elsewhere must compare with '1', as `OptionHelps`
  // does.
  const on = value === '1';
  return <Chip on={on} icon={on ? 'check' : undefined} label={t(label)} onPress={() => set(on ? '' : '1')} />;
}

/** The report's parameters other than its period, e.g. the firm, party and godown. */
export function ParamChips({ report, onPick }: WithReport & { readonly onPick: (kind: PickedKind) => void }) {
  const t = useT();
  const { firm, branches } = report;
  // Hides a required list without options, e.g. if there is no bank account.
  const controls = report.controls.filter(({ required, options }) => !required || options.length > 0);
  // The party comes before the item, and a kind is left out if the report has no such parameter.
  const recordKinds = (['party', 'item'] as const).filter((kind) => report.has(pickedKinds[kind].param));
  // With a single godown there is nothing to choose, so its chip needs at least two.
  const hasGodowns = branches.length > 1;
  // This condition must cover each chip drawn below. If a new chip is added without being added
  // here, it stays hidden in reports that have none of the others.
  if (!firm.show && recordKinds.length === 0 && !hasGodowns && controls.length === 0) return null;
  return (
    <ChipRow label={t('items_filters')}>
      <FirmFilterChip
        show={firm.show}
        options={firm.options}
        value={firm.value}
        onChange={firm.set}
        allowAll={!firm.noAll}
        help={firm.help ? t(firm.help) : undefined}
      />
      {recordKinds.map((kind) => {
        const { chosen, name, prompt } = pickedRecord(report, kind);
        const { icon, title } = pickedKinds[kind];
        // The name can be absent although an id is set. The chip then shows the general title,
        // e.g. of the party column, and not the prompt, which would look as if nothing were
        // chosen.
        const label = name ?? t(chosen ? title : prompt);
        return <Chip key={kind} on={chosen} opens icon={icon} label={label} onPress={() => onPick(kind)} />;
      })}
      {hasGodowns && (
        <ChoiceChip
          icon="boxes"
          title={t('godown')}
          any={t('report_anyGodown')}
          options={branches.map(namedOption)}
          value={report.filters.branch_id ?? ''}
          onPick={(id) => report.setFilter('branch_id', id)}
        />
      )}
      {controls.map((control) => (
        <ControlChip key={control.id} report={report} control={control} />
      ))}
    </ChipRow>
  );
}

/** Explains the options that are turned on, since their chips have no room for it. */
export function OptionHelps({ report }: WithReport) {
  const t = useT();
  // A control that fails a condition yields a falsy value in the list, for which React draws no
  // text. The first condition drops controls that have no help.
  return report.controls.map(
    ({ id, kind, value, help }) =>
      help &&
      kind === 'toggle' &&
      value === '1' && (
        <Text key={id} variant="caption">
          {t(help)}
        </Text>
      ),
  );
}

/** The filters of the columns. Those in use come first. */
export function ColumnChips({ report }: WithReport) {
  const t = useT();
  // The id of the column whose sheet is shown. Closing the sheet sets it back to its starting
  // value.
  const [edited, setEdited] = useState('');
  const { filterColumns, columnFilter, filtersActive } = report;
  // If a filter has removed every row, the chips must stay, or the user could not clear that
  // filter. Without rows and without filters there is nothing to narrow.
  if (filterColumns.length === 0 || (report.rows.length === 0 && filtersActive === 0)) return null;
  // Both lists keep the report's column order. With columns a, b and c and a filter on c, the
  // chips read c, a, b.
  const activeColumns = filterColumns.filter(({ id }) => columnFilter(id));
  const otherColumns = filterColumns.filter(({ id }) => !columnFilter(id));
  return (
    <>
      <ChipRow>
        {filtersActive > 0 && (
          <Chip on={false} icon="x" label={t('items_clearFilters')} onPress={report.clearColumnFilters} />
        )}
        {[...activeColumns, ...otherColumns].map((col) => (
          <ColumnFilterChip key={col.id} col={col} current={columnFilter(col.id)} onPress={() => setEdited(col.id)} />
        ))}
      </ChipRow>
      <ColumnFilterSheet
        col={report.filterColumn(edited)}
        current={columnFilter(edited)}
        onApply={(filter) => report.setColumnFilter(edited, filter)}
        onClose={() => setEdited('')}
      />
    </>
  );
}
