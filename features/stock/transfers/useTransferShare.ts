/*
 * Reads a transfer by its id, builds a short text from it and hands both text and optional page to
 * the platform's sharing. Callers need only the id, so a list can share a row without having
 * loaded its lines.
 */
import { usePlatform } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import type { ShareChannel } from '@/core/device/platform';
import { useT } from '@/core/messages/useT';
import { StockTransferRepository } from '@/data/stock/stockTransferRepository';
import { readQuery } from '@/data/store/readQuery';
import { sharePage } from '../../printing/output/pageOutput';
import { outcomeOf } from '../../printing/output/printOutcome';
import { transferHtml } from './transferPapers';

export type TransferChannel = Exclude<ShareChannel, 'other'>;

/** Shares a summary of a transfer. An email also has the printed page as a PDF if the device can create one. */
export function useTransferShare() {
  const { db, membership } = useCompanyData();
  const platform = usePlatform();
  const t = useT();
  const company = membership.companyName;

  const share = (id: string, channel: TransferChannel) =>
    outcomeOf(async () => {
      const view = await readQuery(db, StockTransferRepository.viewQuery(id), StockTransferRepository.mapView);
      // A transfer that can't be found ends like a share the user closed: the result is ok, and no
      // error is raised.
      if (!view) return { ok: true, kind: 'dismissed' };
      const title = t('xferStock_shareSubject');
      const { fromGodown: from, toGodown: to, lines, totalQty, date } = view;
      const text = t('xferStock_shareText', { from, to, count: lines.length, qty: totalQty, company });
      const fileName = `Stock Transfer Details_${date}.pdf`;
      // Other channels get null and thus only the text, so the page is not built for them.
      const page = channel === 'email' ? { html: transferHtml(view, company, t), title, fileName } : null;
      return sharePage(platform, page, { channel, title, text });
    });

  return { canShare: !!platform.print?.share, share };
}
