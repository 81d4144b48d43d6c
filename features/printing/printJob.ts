/*
 * Turns one printable record and the device's settings into a set of output actions: page print,
 * PDF, share, and receipt print or preview. The renderings are wrapped in `once`, so building the
 * job renders nothing, and the actions that follow share the same result. `printsReceiptAsPage`
 * decides at creation which way a receipt goes: as an HTML roll page through `printPage`, or as a
 * receipt through `sendReceipt`. A job keeps the settings it was made with, so changed settings
 * need a new job.
 */
import type { Platform, ShareChannel, ShareRequest } from '@/core/device/platform';
import type { T } from '@/core/messages/useT';
import { type PrinterConfig, receiptPaperOf } from '@/core/settings/printerConfig';
import { foldReceipt, hasOtherScript } from '@/printing/receipts/latin';
import type { Printable, ShareFacts } from './model/printable';
import { printPage, savePagePdf, sharePage } from './output/pageOutput';
import type { PrintOutcome } from './output/printOutcome';
import { printsReceiptAsPage, receiptRenderer, sendReceipt } from './output/receiptOutput';
import type { PrintLayout } from './settings/printSettings';

export type ShareTo = Pick<ShareRequest, 'phone' | 'email'>;

interface Setup {
  readonly platform: Platform;
  readonly config: PrinterConfig;
  readonly settings: PrintLayout;
  readonly theme: string;
  readonly t: T;
}

/**
 * Wraps the result in an object so that a made value of null or undefined still counts as made. If
 * `make` throws, nothing is kept and the next call tries again.
 */
function once<Value>(make: () => Value): () => Value {
  let made: { value: Value } | undefined;
  return () => {
    made ??= { value: make() };
    return made.value;
  };
}

function shareText({ title, number, company, total }: ShareFacts, t: T): string {
  return total === null
    ? t('print_shareTextNoAmount', { title, number, company })
    : t('print_shareText', { title, number, company, total });
}

export type PrintJob = ReturnType<typeof printJobOf>;

/**
 * Everything for printing one record on this device. Each page and receipt is rendered once, when it is first needed.
 */
export function printJobOf(printable: Printable, { platform, config, settings, theme, t }: Setup) {
  const { facts } = printable;
  const title = `${facts.title} ${facts.number}`.trim();
  // Each run of other characters becomes one underscore, so the number "INV/24-7" gives
  // "INV_24-7.pdf". The title is used only when the number is empty.
  const fileName = `${(facts.number || facts.title).replace(/[^A-Za-z0-9-]+/g, '_')}.pdf`;
  const asPage = printsReceiptAsPage(platform, settings);

  const html = once(() => printable.page(theme));
  const receipt = once(() => printable.receipt(settings.receipt));
  const rollPage = once(() =>
    printable.rollPage(settings.receipt, { paper: receiptPaperOf(config), textSize: settings.thermal.textSize }),
  );
  const page = () => ({ html: html(), title, fileName });

  return {
    facts,
    fileName,
    html,
    // Null tells the caller that receipts do not go out as pages here.
    thermalHtml: () => (asPage ? rollPage() : null),
    receiptPreview: once(() => receiptRenderer(config, settings).preview(foldReceipt(receipt()))),
    /** Whether the receipt printer would print question marks, e.g. for a name in Hindi. */
    latinOnly: once(() => !asPage && hasOtherScript(receipt())),

    printRegular: () => printPage(platform, { ...page(), printerName: config.regularPrinterName }),
    pdf: () => savePagePdf(platform, page()),
    share: (channel: ShareChannel, to: ShareTo) =>
      sharePage(platform, page(), { ...to, channel, title, text: shareText(facts, t) }),
    async printThermal(): Promise<PrintOutcome> {
      if (!asPage) return sendReceipt(platform, config, settings, receipt());
      const printer = { printerName: config.thermalPrinterName, copies: settings.thermal.copies };
      const outcome = await printPage(platform, { html: rollPage(), title, fileName, ...printer });
      // Only the outcome kind 'printed' is renamed to 'thermal'. Failures and other kinds of
      // success pass through unchanged.
      return outcome.ok && outcome.kind === 'printed' ? { ok: true, kind: 'thermal' } : outcome;
    },
  };
}
