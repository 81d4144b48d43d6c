import { useApi, usePlatform } from '@/core/app/accessors';
import { Perm } from '@/domain/company/permissions';
import type { ActionResult } from '../../shared/editing/useAction';
import { tallyFailure, tallyOutcome, tallySetupFailures } from './tallyOutcomes';
import { useTallyLink } from './useTallyLink';

/** The numbers in the names tell the order in which the files must be imported into Tally. */
const fileNames = [
  ['masters', '1_masters'],
  ['voucher', '2_voucher'],
] as const;

const noFiles: ActionResult = { ok: false, message: 'report_err_noFiles' };

/** Exports a sale to Tally, either directly through the service or as two files to import by hand. */
export function useSaleTally(saleId: string | null, saleNumber: string) {
  const api = useApi();
  const { files } = usePlatform();
  const { companyId, available, url, busy, call } = useTallyLink(Perm.salesInvoice);

  async function send(): Promise<ActionResult> {
    if (!saleId) return tallyFailure(null);
    if (url === '') return { ok: false, message: 'tally_notSetUp' };
    return call(async () => tallyOutcome(await api.pushSaleToTally(companyId, saleId)), {
      ...tallySetupFailures,
      TALLY_UNREACHABLE: { ok: false, message: 'tally_unreachable', values: { url } },
    });
  }

  async function download(): Promise<ActionResult> {
    if (!saleId || !files) return noFiles;
    const stem = saleNumber.replace(/[^A-Za-z0-9-]+/g, '_') || 'sale';
    return call(async () => {
      for (const [part, name] of fileNames) {
        const bytes = await api.saleTallyXml(companyId, saleId, part);
        const saved = await files.save(bytes, { fileName: `tally_${stem}_${name}.xml`, mimeType: 'application/xml' });
        if (!saved) return noFiles;
      }
      return { ok: true, message: 'tally_downloaded' };
    });
  }

  return { available: available && Boolean(saleId), configured: url !== '', busy, send, download };
}
