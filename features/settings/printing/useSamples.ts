import { useMemo } from 'react';
import { type PrinterConfig, receiptPaperOf } from '@/core/settings/printerConfig';
import { paperMm } from '@/printing/html/paper';
import { EscPosRenderer } from '@/printing/receipts/escPos';
import { foldReceipt } from '@/printing/receipts/latin';
import { useSamplePrintModel } from '../../printing/model/sampleBill';

/** The sample bill as a page on the company's paper. */
export function useSamplePage() {
  const { html, model, isLoading, error, retry } = useSamplePrintModel();
  return { html, ...paperMm(model.page.paper, model.page.orientation), isLoading, error, retry };
}

/** The sample bill as this device's receipt printer would print it. */
export function useSampleReceipt(config: PrinterConfig, styling: boolean) {
  const { receipt, isLoading, error, retry } = useSamplePrintModel();
  const paper = receiptPaperOf(config);
  const { qrSupported } = config;
  const text = useMemo(
    () => new EscPosRenderer({ paper, styling, qrSupported }).preview(foldReceipt(receipt)),
    [receipt, paper, styling, qrSupported],
  );
  return { text, isLoading, error, retry };
}
