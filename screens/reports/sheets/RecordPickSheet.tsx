/*
 * Describes the two kinds of record a report can be limited to, and shows the search sheet for one
 * of them. The chips and the empty state of the report's head read the same table, so their icons
 * and texts agree. `useReportPick` supplies the search for the sheet, and the pick is stored as an
 * id in the report's filters.
 */
import { useT } from '@/core/messages/useT';
import type { ReportModel } from '@/features/reports/run/useReport';
import { useReportPick } from '@/features/reports/run/useReportPick';
import type { ReportSheetProps } from './PeriodSheet';
import { PickSheet } from './PickSheet';

/**
 * The report parameters whose value is a party or an item. The user searches for it by name: a shop has too many
 * parties and items for a plain list.
 */
export const pickedKinds = {
  party: {
    param: 'party_id',
    icon: 'contact',
    title: 'report_col_party',
    pick: 'report_pickParty',
    why: 'report_pickPartyBody',
    any: 'report_anyParty',
    noMatches: 'parties_noMatches',
  },
  item: {
    param: 'item_id',
    icon: 'package',
    title: 'report_col_item',
    pick: 'report_pickItem',
    why: 'report_pickItemBody',
    any: 'report_anyItem',
    noMatches: 'items_noMatches',
  },
} as const;

export type PickedKind = keyof typeof pickedKinds;

/**
 * Gathers what a chip and the sheet need to know about the current choice. The prompt asks for a
 * record if one is required, and otherwise reads as "any".
 */
export function pickedRecord(report: ReportModel, kind: PickedKind) {
  const { param, pick, any } = pickedKinds[kind];
  const required = kind === 'party' ? report.partyRequired : report.itemRequired;
  const name = (kind === 'party' ? report.chosenParty : report.chosenItem)?.name;
  // `chosen` depends on the filter and `name` on the record found for it. They can differ: with an
  // id set but no record at hand, `chosen` is true and `name` is undefined.
  return { chosen: Boolean(report.filters[param]), name, required, prompt: required ? pick : any };
}

export function RecordPickSheet({ report, kind, onClose }: ReportSheetProps & { readonly kind: PickedKind }) {
  const t = useT();
  const { param, title, any, noMatches } = pickedKinds[kind];
  const { chosen, required, prompt } = pickedRecord(report, kind);
  // The entry for clearing appears if there is a choice and the report can do without it. It sets
  // the parameter to null. `PickSheet` closes itself after a pick or a clear, so neither handler
  // calls `onClose`.
  return (
    <PickSheet
      open
      {...useReportPick(kind)}
      title={t(title)}
      placeholder={t(prompt)}
      empty={t(noMatches)}
      clear={chosen && !required ? { label: t(any), onPress: () => report.setFilter(param, null) } : null}
      onPick={({ id }) => report.setFilter(param, id)}
      onClose={onClose}
    />
  );
}
