import { useEffect, useRef } from 'react';
import { toUserError } from '@/core/api/userError';
import { useT } from '@/core/messages/useT';
import { receiptPaperOf } from '@/core/settings/printerConfig';
import { type Paper, paperMm } from '@/printing/html/paper';
import type { HtmlTheme, PageAccent } from '@/printing/model/pageOptions';
import { thermalContentMm } from '@/printing/receipts/thermalPaper';
import { ROLL_EDGE_MM } from '@/printing/thermal/rollPage';
import { docFamily } from '../shared/documents/docFamily';
import { showResult } from '../shared/editing/useAction';
import { useGoBack } from '../shared/editing/useGoBack';
import { useRouteParams } from '../shared/editing/useRoute';
import { paymentPaths } from '../shared/payments/paymentPaths';
import { useOutcome } from './output/useOutcome';
import { type PrintedKind, usePrintActions } from './usePrintActions';

export type PrintPreview = ReturnType<typeof usePrintPreview>;

/**
 * The state and actions of the print preview page. If the page's address or this device's settings ask for it, the page
 * is printed or saved as a PDF as soon as it opens. With `run=view` in the address, nothing is printed.
 */
export function usePrintPreview(id: string, kind: PrintedKind) {
  const t = useT();
  const { as, run } = useRouteParams();
  const actions = usePrintActions(id, kind, { asChallan: as === 'challan' });
  const report = useOutcome(t);
  const { settings, device, payment, invoice } = actions;
  const paths = kind === 'payment' ? paymentPaths(payment?.kind ?? 'in') : docFamily(invoice?.docType ?? 'sale').paths;

  const openedId = useRef<string | null>(null);
  useEffect(() => {
    if (openedId.current === id || !actions.facts || !device.loaded) return;
    openedId.current = id;
    if (run === 'pdf') report(actions.pdf());
    else if (run === 'print' || (device.config.skipPreview && run !== 'view')) report(actions.printDefault());
  });

  function save(key: string, value: string) {
    settings.set(key, value).catch((error) => showResult(t, { ok: false, ...toUserError(error) }));
  }

  return {
    actions,
    report,
    back: useGoBack(paths.view(id)),
    sheet: paperMm(settings.page.paper, settings.page.orientation),
    rollWidthMm: thermalContentMm(receiptPaperOf(device.config)) + 2 * ROLL_EDGE_MM,
    /** Users who may not change settings can still view and print this one page in the other theme. */
    chooseTheme(theme: HtmlTheme) {
      actions.setTheme(theme);
      if (settings.canManage) save('print.theme', theme);
    },
    chooseAccent: (accent: PageAccent) => save('print.accent', accent),
    choosePaper: (paper: Paper) => save('print.paper', paper),
  };
}
