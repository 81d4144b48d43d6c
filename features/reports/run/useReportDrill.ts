import { useCallback, useState } from 'react';
import type { ReportRow } from '@/core/api/reports';
import { usePrefs } from '@/core/app/accessors';
import type { ReportDef } from '@/domain/reports/reportDef';
import { reportViewLabel, reportViews } from '../model/reportViews';
import { type CodePopup, canOpenRow, codePopup, rowTarget, sectionDrill } from '../model/rowTarget';
import type { ReportPreset } from './reportChoices';
import type { ReportRequest } from './reportQuestion';

const SUMMARY = 'summary';

function popupPreset({ code, docType }: CodePopup, { range, params }: ReportRequest): ReportPreset {
  const { firm_id } = params;
  return {
    params: { hsn: code, ...(docType && { doc_type: docType }), ...(firm_id && { firm_id }) },
    ...range,
    view: 'items',
  };
}

/** The views of a report, and what opens when a row is tapped. */
export function useReportDrill(
  def: ReportDef,
  question: ReportRequest,
  setFilter: (id: string, value: string | null) => void,
  navigate?: (path: string) => void,
) {
  const saveView = usePrefs((prefs) => prefs.setReportView);
  const [opened, setOpened] = useState<CodePopup | null>(null);
  const { view } = question;
  const views = reportViews(def);

  const open = useCallback(
    (row: ReportRow) => {
      const [drill, code, path] = [sectionDrill(row), codePopup(row), rowTarget(row)];
      if (drill) {
        setFilter('section', drill.section);
        saveView(def.id, drill.view);
      } else if (code) setOpened(code);
      else if (path) navigate?.(path);
    },
    [def, setFilter, saveView, navigate],
  );

  /**
   * Returns from the bills of a GSTR-1 section to the summary. Does nothing and returns false if the report has no
   * summary or already shows it.
   */
  function leaveDrill(): boolean {
    if (!views.includes(SUMMARY) || view === SUMMARY) return false;
    setFilter('section', null);
    saveView(def.id, SUMMARY);
    return true;
  }

  return {
    views,
    viewOptions: views.map((id) => ({ id, label: reportViewLabel(def, id) })),
    view,
    setView(id: string) {
      // Returning to the summary also clears the chosen section, which would stay as an invisible filter.
      if (id !== SUMMARY || !leaveDrill()) saveView(def.id, id);
    },
    escape: leaveDrill,
    open,
    canOpen: canOpenRow,
    popup: opened && { code: opened.code, preset: popupPreset(opened, question) },
    closePopup: () => setOpened(null),
  };
}
