import type { Platform } from '@/core/device/platform';
import { type PrinterConfig, printerAbilities, receiptTransport } from '@/core/settings/printerConfig';
import { EscPosRenderer } from '@/printing/receipts/escPos';
import { foldReceipt } from '@/printing/receipts/latin';
import type { ReceiptModel } from '@/printing/receipts/receiptModel';
import type { PrintLayout } from '../settings/printSettings';
import { outcomeOf, type PrintOutcome, printRefused } from './printOutcome';

type Thermal = Pick<PrintLayout, 'thermal'>;

/**
 * Whether receipts are printed as pages. In a browser they always are, because it reaches receipt printers only through
 * its print dialog.
 */
export const printsReceiptAsPage = ({ print, printerTransport }: Platform, { thermal }: Thermal): boolean =>
  thermal.printingType !== 'text_printing' || Boolean(print && !printerTransport);

export const receiptRenderer = (config: PrinterConfig, { thermal }: Thermal): EscPosRenderer =>
  new EscPosRenderer({ ...printerAbilities(config), styling: thermal.textStyling, copies: thermal.copies });

/** Sends a receipt to this device's receipt printer, and waits until the printer has taken it. */
export const sendReceipt = (
  platform: Platform,
  config: PrinterConfig,
  layout: Thermal,
  receipt: ReceiptModel,
): Promise<PrintOutcome> =>
  outcomeOf(async () => {
    if (!platform.printerTransport) return printRefused('print_noThermalHere');
    const transport = receiptTransport(platform, config);
    if (!transport) return printRefused('print_noThermalConfigured');
    await transport.send(receiptRenderer(config, layout).render(foldReceipt(receipt)));
    return { ok: true, kind: 'thermal' };
  });
