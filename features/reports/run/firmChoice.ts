/*
 * Prepares the state of a report's firm filter: the firms on offer, the current one, and a help
 * text for tax reports.
 */
import type { PlainMessageId } from '@/core/messages/useT';
import type { ReportDef } from '@/domain/reports/reportDef';
import { firmFilterNoAll, reportFirmShown } from '../model/reportDefs';
import { defaultFirmId, type ReportSetting } from './reportQuestion';

function helpOf(def: ReportDef): PlainMessageId | null {
  if (firmFilterNoAll(def)) return 'gstr9_firmHelp';
  return def.group === 'gst' || def.group === 'taxes' ? 'gstr1_firmHelp' : null;
}

export function firmChoice(
  def: ReportDef,
  { show, options }: ReportSetting['firms'],
  chosen: string | undefined,
  set: (id: string | null) => void,
) {
  const noAll = firmFilterNoAll(def);
  // Without a choice, the value is null, except where the filter has no entry for all firms: there
  // the default firm is used.
  const value = chosen || (noAll ? defaultFirmId(options) : null);
  return { show: reportFirmShown(def, show), options, value, set, noAll, help: helpOf(def) };
}
