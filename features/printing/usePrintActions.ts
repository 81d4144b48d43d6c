/*
 * Joins a record's print model, the company's settings and this device's printer configuration
 * into one print job, and runs every output through it. The job exists only when the user may
 * print and the record is ready; without it, previews are null and outputs are refused. Each
 * action passes through `run`, which lets one go at a time and tracks the busy state, and then
 * `attempt`, which checks, prints and counts. Both return an outcome instead of leaving callers to
 * handle a failed print as an exception.
 */
import { useMemo, useState } from 'react';
import { usePlatform } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import { usePermissions } from '@/core/company/permissions';
import type { ShareChannel } from '@/core/device/platform';
import { useOneAtATime } from '@/core/forms/oneAtATime';
import { useT } from '@/core/messages/useT';
import { receiptTransport } from '@/core/settings/printerConfig';
import { Perm } from '@/domain/company/permissions';
import type { HtmlTheme } from '@/printing/model/pageOptions';
import { mayPrintDocument } from '../shared/documents/docFamily';
import { type PrintModelOptions, usePaymentPrintModel, usePrintModel } from './model/usePrintModel';
import { shareChannels } from './output/pageOutput';
import { outcomeOf, type PrintOutcome, printFailed, printRefused } from './output/printOutcome';
import { printsReceiptAsPage } from './output/receiptOutput';
import { usePrinterSettings } from './printer/usePrinterSettings';
import { type PrintJob, printJobOf, type ShareTo } from './printJob';
import { usePrintSettings } from './settings/printSettings';

export type PrintedKind = 'invoice' | 'payment';
export type PrintActionName = 'print' | 'pdf' | 'share' | 'thermal';

export type PrintActions = ReturnType<typeof usePrintActions>;

/**
 * The preview of a document or payment, and the ways to output it. Don't spread the result: its getters would render
 * every page and receipt.
 */
export function usePrintActions(id: string | null, kind: PrintedKind = 'invoice', options: PrintModelOptions = {}) {
  const t = useT();
  const platform = usePlatform();
  const { repos } = useCompanyData();
  const { can } = usePermissions();
  const settings = usePrintSettings();
  const device = usePrinterSettings();
  // Hooks must run on every render, so both models are requested and the one that doesn't apply
  // gets a null id.
  const documentPrint = usePrintModel(kind === 'invoice' ? id : null, options);
  const paymentPrint = usePaymentPrintModel(kind === 'payment' ? id : null);
  const { printable, isLoading, notFound, error, retry } = kind === 'payment' ? paymentPrint : documentPrint;
  // Once the document is loaded, its type decides. Before that, and for payments, the general
  // print permission applies.
  const allowed = documentPrint.invoice ? mayPrintDocument(can, documentPrint.invoice.docType) : can(Perm.print);

  // Null means that the user has chosen nothing here, so the company's theme applies and later
  // changes to it still show. A choice lasts only as long as this hook's state.
  const [chosenTheme, setTheme] = useState<HtmlTheme | null>(null);
  const [busy, setBusy] = useState<PrintActionName | null>(null);
  const [last, setLast] = useState<PrintOutcome | null>(null);
  const { run: runOneAtATime } = useOneAtATime();

  const theme = chosenTheme ?? settings.theme;
  const { config } = device;
  // Rebuilt when the record, settings, device configuration or theme changes. Without permission
  // it stays null, which also empties the previews.
  const job = useMemo(
    () => (allowed && printable ? printJobOf(printable, { platform, config, settings, theme, t }) : null),
    [allowed, printable, platform, config, settings, theme, t],
  );
  const receiptAsPage = printsReceiptAsPage(platform, settings);
  const hasTransport = useMemo(() => receiptTransport(platform, config) !== null, [platform, config]);
  const canOutput = job !== null;

  async function attempt(steps: (job: PrintJob) => Promise<PrintOutcome>): Promise<PrintOutcome> {
    // The order decides which reason the user sees: a missing right comes before a failed read,
    // and a record that isn't ready comes last.
    if (!allowed) return printRefused('err_noPermission');
    if (error) return printFailed(error);
    if (!job || id === null) return printRefused('print_noPrinterHere');
    const outcome = await outcomeOf(() => steps(job));
    // A dismissed output, such as a closed dialog, put nothing out, so it must not raise the print
    // count.
    if (outcome.ok && outcome.kind !== 'dismissed') {
      // Counts the print. If that fails, the print must not be reported as failed, since the record is already printed.
      await (kind === 'payment' ? repos.printing.markPaymentPrinted(id) : repos.printing.markPrinted(id)).catch(
        () => {},
      );
    }
    return outcome;
  }

  async function run(name: PrintActionName, steps: (job: PrintJob) => Promise<PrintOutcome>): Promise<PrintOutcome> {
    const outcome = await runOneAtATime(() => {
      setBusy(name);
      return attempt(steps).finally(() => setBusy(null));
    });
    // There is no outcome if another action was still running. The last real outcome then stays in
    // place, and the ignored tap is returned as dismissed, so it is neither an error nor a counted
    // print.
    if (outcome) setLast(outcome);
    return outcome ?? { ok: true, kind: 'dismissed' };
  }

  const printRegular = () => run('print', (job) => job.printRegular());
  const printThermal = () => run('thermal', (job) => job.printThermal());

  // The document's model is spread first, so the fields below win. For a payment this matters: the
  // document model was given a null id, and its loading state and error say nothing about the
  // payment.
  return {
    ...documentPrint,
    paymentModel: paymentPrint.model,
    payment: paymentPrint.payment,
    isLoading,
    notFound,
    error,
    retry,
    settings,
    device,
    theme,
    setTheme,
    facts: job?.facts ?? null,
    fileName: job?.fileName ?? 'bill.pdf',
    partyPhone: job?.facts.phone ?? '',
    partyEmail: job?.facts.email ?? '',
    // A getter, so the page is rendered only when it is read. Each read renders again, so keep the
    // value in a variable if it is needed twice.
    get html() {
      return job?.html() ?? null;
    },
    get thermalHtml() {
      return job?.thermalHtml() ?? null;
    },
    get receiptPreview() {
      return job?.receiptPreview() ?? null;
    },
    get latinOnly() {
      return job?.latinOnly() ?? false;
    },

    /** Whether the user's role may print this record. If not, nothing is rendered. */
    allowed,
    can: {
      print: canOutput && Boolean(platform.print),
      pdf: canOutput && Boolean(platform.print),
      share: canOutput && Boolean(platform.print?.share),
      thermal: canOutput && Boolean(receiptAsPage ? platform.print : platform.printerTransport),
      thermalConfigured: canOutput && (receiptAsPage ? Boolean(platform.print) : hasTransport),
    },
    channels: shareChannels(platform),
    busy,
    last,
    clearLast: () => setLast(null),
    printRegular,
    printThermal,
    printDefault: config.defaultPrinter === 'thermal' ? printThermal : printRegular,
    pdf: () => run('pdf', (job) => job.pdf()),
    share: (channel: ShareChannel, to: ShareTo = {}) => run('share', (job) => job.share(channel, to)),
  };
}
