import type { ReceiptModel } from './receiptModel';

export class PrinterUnavailable extends Error {
  override readonly name = 'PrinterUnavailable';
}

interface Printer {
  readonly renderer: { render(receipt: ReceiptModel): Uint8Array };
  readonly transport: { send(bytes: Uint8Array): Promise<void> };
}

/** Prints receipts on one printer, and keeps the last one that was sent successfully for a reprint. */
export class PrinterService {
  private readonly printer: Printer;
  private last: ReceiptModel | null = null;

  constructor(printer: Printer) {
    this.printer = printer;
  }

  /** The test receipt. It has a rate too wide for narrow paper, a name that wraps, and a bold total. */
  static sample(): ReceiptModel {
    return {
      header: ['TEST PRINT STORE', '1 Main Road, Sample Nagar 600000', 'GSTIN 33AAAAA0000A1Z9'],
      meta: ['Invoice: INV/26-27/A-0001', 'Date: 22-09-2026  Cashier: A'],
      lines: [
        { name: 'Basmati Rice 5kg', qty: '2', rate: '1,000.00', amount: '2,000.00' },
        { name: 'Sunflower Oil 1L (refined) long name wraps', qty: '1', rate: '49.50', amount: '49.50' },
      ],
      totals: [
        { label: 'Taxable', value: '2,049.50' },
        { label: 'CGST', value: '82.00' },
        { label: 'SGST', value: '82.00' },
        { label: 'Round off', value: '0.50' },
        { label: 'TOTAL', value: 'Rs 2,214.00', bold: true },
      ],
      footer: ['Thank you! Visit again.'],
    };
  }

  get lastReceipt(): ReceiptModel | null {
    return this.last;
  }

  async print(receipt: ReceiptModel): Promise<void> {
    await this.send(receipt);
    this.last = receipt;
  }

  async reprintLast(): Promise<void> {
    if (!this.last) throw new PrinterUnavailable('nothing printed yet');
    await this.send(this.last);
  }

  private send(receipt: ReceiptModel) {
    return this.printer.transport.send(this.printer.renderer.render(receipt));
  }
}
