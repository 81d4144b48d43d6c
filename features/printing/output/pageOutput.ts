import type { Platform, PrintOptions, ShareChannel, ShareRequest } from '@/core/device/platform';
import { outcomeOf, type PrintOutcome, printRefused } from './printOutcome';

/** A rendered page, with its title for the print dialog and its file name. */
export interface PrintablePage extends PrintOptions {
  readonly html: string;
}

type Printing = Pick<Platform, 'print'>;

const allChannels: readonly ShareChannel[] = ['whatsapp', 'email', 'sms', 'other'];

/** The ways of sharing that this device offers. */
export const shareChannels = ({ print }: Printing): readonly ShareChannel[] =>
  print?.share ? allChannels.filter((channel) => channel !== 'other' || !print.lacksShareSheet) : [];

const writePdf = async ({ print }: Printing, { html, title, fileName }: PrintablePage) =>
  (await print?.pdf?.(html, { title, fileName })) ?? null;

/** Hands a page to the device's print dialog or printer. */
export const printPage = ({ print }: Printing, { html, ...options }: PrintablePage): Promise<PrintOutcome> =>
  outcomeOf(async () => {
    if (!print) return printRefused('print_noPrinterHere');
    const answer = await print.html(html, options);
    return answer?.savedAs
      ? { ok: true, kind: 'pdf', file: answer.savedAs, noPrinter: true }
      : { ok: true, kind: 'printed' };
  });

/** Saves a page as a PDF. A browser cannot do this, so the print dialog opens, where the user can save a PDF. */
export const savePagePdf = (platform: Printing, page: PrintablePage): Promise<PrintOutcome> =>
  outcomeOf(async () => {
    if (!platform.print) return printRefused('print_noPrinterHere');
    const file = await writePdf(platform, page);
    if (!file) await platform.print.html(page.html, { title: page.title, fileName: page.fileName });
    return { ok: true, kind: 'pdf', file };
  });

/** Shares a message. If there is a page and the device can write PDFs, the page is attached as a PDF. */
export const sharePage = (
  platform: Printing,
  page: PrintablePage | null,
  request: ShareRequest,
): Promise<PrintOutcome> =>
  outcomeOf(async () => {
    if (!platform.print?.share) return printRefused('print_noPrinterHere');
    const file = page && (await writePdf(platform, page));
    const answer = await platform.print.share(file, request);
    return answer?.dismissed ? { ok: true, kind: 'dismissed' } : { ok: true, kind: 'shared', file };
  });
