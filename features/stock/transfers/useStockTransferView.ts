/*
 * Gives a screen one stock transfer by its id, with the actions to print, export, share and delete
 * it. Printing and exporting work on the transfer already loaded here, and return a message key as
 * a refusal when a condition is not met. Sharing passes on only the id, and deletion keeps its own
 * state in a separate hook.
 */
import { usePlatform } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import { StockTransferRepository } from '@/data/stock/stockTransferRepository';
import { Perm } from '@/domain/company/permissions';
import { printPage } from '../../printing/output/pageOutput';
import { saveWorkbook } from '../../printing/output/saveWorkbook';
import { printResult } from '../../printing/output/useOutcome';
import { type ActionResult, useAction } from '../../shared/editing/useAction';
import { transferHtml, transferWorkbook } from './transferPapers';
import { useTransferDeletion } from './useTransferDeletion';
import { type TransferChannel, useTransferShare } from './useTransferShare';

/** A stock transfer, even if it was deleted. It can be printed, exported and shared. */
export function useStockTransferView(id: string) {
  const { membership } = useCompanyData();
  const platform = usePlatform();
  const t = useT();
  const canExport = useCan(Perm.reportsExport);
  const { canShare, share } = useTransferShare();
  const { data: view, ...read } = useRecordQuery(
    StockTransferRepository.viewQuery(id),
    StockTransferRepository.mapView,
  );

  const print = useAction(async (): Promise<ActionResult> => {
    if (!view) return { ok: false, message: 'err_unknown' };
    if (!platform.print) return { ok: false, message: 'report_err_noPrint' };
    const outcome = await printPage(platform, {
      html: transferHtml(view, membership.companyName, t),
      title: t('xferStock_title'),
      fileName: `stock-transfer-${view.date}.pdf`,
    });
    return outcome.ok ? { ok: true } : printResult(outcome);
  });

  const xls = useAction(async (): Promise<ActionResult & { readonly savedAs?: string | null }> => {
    // The permission is checked here as well as returned as `canExport`, so an export is refused
    // even if a screen still offers it.
    if (!canExport) return { ok: false, message: 'err_noPermission' };
    if (!view) return { ok: false, message: 'err_unknown' };
    if (!platform.files) return { ok: false, message: 'report_err_noFiles' };
    // Without a file name the result is still ok, but has `savedAs: null` and no message. Callers
    // must therefore look at `savedAs` to know whether a file was written.
    const file = (await saveWorkbook(platform.files, transferWorkbook(view, t)))?.fileName;
    return file
      ? { ok: true, savedAs: file, message: 'report_exported', values: { file } }
      : { ok: true, savedAs: null };
  });

  // `read` is spread first, so the members named below win over any of the same name.
  return {
    ...read,
    view,
    totalQty: view?.totalQty ?? '0',
    print: print.run,
    canExport,
    xls: xls.run,
    canShare: canShare && view !== null,
    share: (channel: TransferChannel) => share(id, channel),
    deletion: useTransferDeletion(),
  };
}
