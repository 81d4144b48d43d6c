import { useState } from 'react';
import { usePrefs } from '@/core/app/accessors';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import type { ReportDef } from '@/domain/reports/reportDef';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { useBatchSerialSettings } from '../../stock/tracking/useBatchSerialSettings';
import { catalogueLabel, reportDefs, reportGroups } from '../model/reportDefs';
import { useReportAccess } from './reportAccess';
import { searchReports } from './searchReports';

export interface ReportCard {
  readonly id: string;
  readonly title: PlainMessageId;
  readonly description: PlainMessageId;
  readonly favourite: boolean;
  readonly ownOnly: boolean;
}

export interface ReportCardGroup {
  readonly id: string;
  readonly label: PlainMessageId;
  readonly reports: readonly ReportCard[];
}

type Features = Readonly<Record<'godowns' | 'orders' | 'gst' | 'batch' | 'serial', boolean>>;

/** Whether to list a report. Stock reports are listed even without stock maintenance, since bills still move stock. */
function makesSense({ id, group }: ReportDef, on: Features): boolean {
  if (group === 'orders') return on.orders;
  if (group === 'gst' || group === 'taxes') return on.gst;
  if (id === 'stock_transfer') return on.godowns;
  if (id === 'item_batch') return on.batch;
  return id !== 'item_serial' || on.serial;
}

export function useReportsHome({ navigate }: { readonly navigate: (path: string) => void }) {
  const t = useT();
  const { access } = useReportAccess();
  const { loaded, godowns, gst, documents } = useSaleSettings();
  const { batch, serial } = useBatchSerialSettings();
  const starred = usePrefs((prefs) => prefs.reportFavourites);
  const toggleFavourite = usePrefs((prefs) => prefs.toggleReportFavourite);
  const [search, setSearch] = useState('');

  const on = { godowns, gst, batch, serial, orders: documents.sale_order === true };
  const visible = reportDefs.filter((def) => access(def).allowed && makesSense(def, on));
  const matching = searchReports(visible, search, t);
  const cardOf = (def: ReportDef): ReportCard => ({
    id: def.id,
    title: catalogueLabel(def.title),
    description: catalogueLabel(def.description),
    favourite: starred.includes(def.id),
    ownOnly: access(def).ownOnly,
  });
  const groups: ReportCardGroup[] = reportGroups.map(({ id, label }) => ({
    id,
    label: catalogueLabel(label),
    reports: matching.filter(({ group }) => group === id).map(cardOf),
  }));

  return {
    isLoading: !loaded,
    search,
    setSearch,
    favourites: matching.map(cardOf).filter(({ favourite }) => favourite),
    groups: groups.filter(({ reports }) => reports.length > 0),
    isEmpty: visible.length === 0,
    noMatches: visible.length > 0 && matching.length === 0,
    toggleFavourite,
    open: (id: string) => navigate(paths.report(id)),
  };
}
