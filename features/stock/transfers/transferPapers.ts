import type { T } from '@/core/messages/useT';
import type { StockTransferView } from '@/data/stock/stockTransferRepository';
import { renderReportHtml } from '@/printing/reports/reportPage';
import { type Workbook, workbookName } from '../../printing/output/saveWorkbook';
import { dmyDate } from '../../shared/values/dmyDate';
import { transferQty, transferQtyIn } from './transferQty';
import { transferWay } from './transferWay';

/** A transfer as a page to print or share. */
export function transferHtml(view: StockTransferView, companyName: string, t: T, now = new Date()): string {
  const { date, lines, totalQty } = view;
  return renderReportHtml({
    company: { name: companyName, gstin: '' },
    title: t('xferStock_title'),
    subtitle: `${transferWay(view)} · ${t('xferStock_transferredDate')} ${dmyDate(date)}`,
    generated: `${t('report_generatedOn')} ${now.toLocaleString('en-IN')}`,
    summary: [
      { label: t('xferStock_col_itemCount'), value: String(lines.length) },
      { label: t('xferStock_col_qtyTransferred'), value: totalQty },
    ],
    columns: [
      { label: t('xferStock_col_no'), align: 'start' },
      { label: t('xferStock_col_code'), align: 'start' },
      { label: t('xferStock_col_name'), align: 'start' },
      { label: t('xferStock_col_transferredQty'), align: 'end' },
    ],
    rows: lines.map((line, at) => [String(at + 1), line.itemCode, line.itemName, transferQtyIn(line.qty, line.unit)]),
  });
}

export function transferWorkbook({ fromGodown, toGodown, date, lines, totalQty }: StockTransferView, t: T): Workbook {
  const sheet = t('xferStock_xlsSheet');
  return {
    sheet,
    fileName: workbookName(t('xferStock_xlsFile'), date),
    rows: [
      [sheet],
      [t('xferStock_xlsDate'), dmyDate(date)],
      [t('xferStock_xlsFromTo', { from: fromGodown, to: toGodown })],
      [],
      [
        t('xferStock_xlsSno'),
        t('xferStock_col_code'),
        t('xferStock_col_name'),
        t('xferStock_col_transferredQty'),
        t('itemUnit'),
      ],
      // The unit has its own column: 5 bottles could otherwise be read as 5 boxes.
      ...lines.map(({ itemCode, itemName, qty, unit }, at) => [
        at + 1,
        itemCode,
        itemName,
        Number(transferQty(qty)),
        unit,
      ]),
      [],
      [t('xferStock_xlsTotalItems'), lines.length, t('xferStock_xlsTotalQty'), Number(totalQty) || totalQty],
    ],
  };
}
