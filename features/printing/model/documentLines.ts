import type { T } from '@/core/messages/useT';
import { type Decimal, quotient, sum } from '@/domain/money/decimal';
import type { PrintLine, PrintTaxMode } from '@/printing/model/printModel';
import { lineAmountWithTax, taxInPaise } from '../../shared/documents/documentTotals';
import { levyRateOf } from '../../shared/documents/levies';
import { readAmount } from '../../shared/values/parseAmount';
import { batchSerialSettings } from '../../stock/tracking/trackingSettings';
import type { DocumentRecords } from './documentRecords';
import { batchPrintValues } from './itemDetails';
import { ownFields } from './ownFields';
import { type amountTexts, printRate } from './printFormats';

const unlessZero = (value: Decimal | null, text: (value: Decimal) => string) =>
  value && !value.isZero() ? text(value) : '';
const quantity = (qty: Decimal) => qty.toFixed();

/** The items of a document. Its charges are printed among the totals. */
export function printedItems(
  records: DocumentRecords,
  taxMode: PrintTaxMode,
  { figure, unitPrice }: Pick<ReturnType<typeof amountTexts>, 'figure' | 'unitPrice'>,
  t: T,
): PrintLine[] {
  const { shop, invoice, lines, lineSources, itemDetails } = records;
  const tracking = batchSerialSettings(shop.values);
  const taxed = taxMode !== 'none';
  return lines
    .filter(({ kind }) => kind !== 'charge')
    .map((line, index) => {
      const item = itemDetails.get(line.itemId ?? '');
      const source = lineSources.get(line.id);
      const { mrp: batchMrp = '', ...details } = batchPrintValues(line.batch, line.serialNos, tracking);
      const rate =
        line.taxCode === 'exempt'
          ? t('print_exemptShort')
          : printRate(sum([line.gstRate, line.cessRate, levyRateOf(line)]));
      return {
        sl: `${index + 1}`,
        name: line.description,
        code: item?.code ?? '',
        hsn: line.hsnSac,
        description: line.itemDescription,
        // The MRP of the batch is only printed if the company uses MRPs. A bill from before has its MRP in the line.
        mrp: unlessZero(line.mrp ?? (tracking.fields.mrp ? readAmount(batchMrp) : null), figure),
        count: '',
        qty: quantity(line.qty),
        free_qty: unlessZero(line.freeQty, quantity),
        unit: line.unitCode,
        price: unitPrice(line.unitPrice, line.qty),
        taxable_price: unlessZero(line.qty, (qty) => unitPrice(quotient(line.taxable, qty), qty)),
        discount: unlessZero(line.discount, figure),
        discount_pct: unlessZero(line.discountPct, printRate),
        taxable_amount: figure(line.taxable),
        tax_pct: taxed ? rate : '',
        tax_amount: taxed ? figure(taxInPaise(line)) : '',
        cess: unlessZero(line.cess, figure),
        amount: figure(lineAmountWithTax(line, invoice.exchangeRate)),
        gross: figure(line.unitPrice.times(line.qty)),
        sub: source && source !== invoice.poNumber ? `${t('src_colSourceNo')}: ${source}` : '',
        fields: ownFields(records, line.itemId, t),
        ...details,
      };
    });
}
