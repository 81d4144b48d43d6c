/*
 * Defines two tax reports for the catalogue, one by party and one by tax rate. Both cover a period
 * and optionally one firm, show the same two totals, and have an Excel file with its own title.
 */
import type { ReportDef } from '../reportDef';
import { firmParam, fromParam, toParam } from './params';

/**
 * The totals tax_in and tax_out are also column ids in the rate report, but the party report calls
 * its columns sale_tax and purchase_tax. Rows without a party or a tax name show the text of
 * empty_label instead of a blank cell. Only the column taxable_purchase is limited to members who
 * can see costs; the rest of the rate report stays visible to others.
 */
export const taxReports: readonly ReportDef[] = [
  {
    id: 'gst_report',
    group: 'taxes',
    title: 'report_gstTax',
    description: 'report_gstTaxDesc',
    perm: 'reports.view',
    excel: { title: 'report_gstTaxExcel', layout: 'plain' },
    exports: ['xlsx', 'print', 'share'],
    params: [fromParam, toParam, firmParam],
    summary: [
      { id: 'tax_in', type: 'money', label: 'gstTax_totalIn' },
      { id: 'tax_out', type: 'money', label: 'gstTax_totalOut' },
    ],
    columns: [
      { id: 'party_name', type: 'text', label: 'gstTax_col_party', empty_label: 'sales_cashSale' },
      { id: 'sale_tax', type: 'money', label: 'gstTax_col_saleTax' },
      { id: 'purchase_tax', type: 'money', label: 'gstTax_col_purchaseTax' },
    ],
  },
  {
    id: 'gst_rate_report',
    group: 'taxes',
    title: 'report_gstRate',
    description: 'report_gstRateDesc',
    perm: 'reports.view',
    excel: { title: 'report_gstRateExcel', layout: 'plain' },
    exports: ['xlsx', 'print', 'share'],
    params: [fromParam, toParam, firmParam],
    summary: [
      { id: 'tax_in', type: 'money', label: 'gstTax_totalIn' },
      { id: 'tax_out', type: 'money', label: 'gstTax_totalOut' },
    ],
    columns: [
      { id: 'tax_name', type: 'text', label: 'gstRate_col_taxName', empty_label: 'gstRate_exempt' },
      { id: 'tax_percent', type: 'percent', label: 'gstRate_col_percent' },
      { id: 'taxable_sale', type: 'money', label: 'gstRate_col_taxableSale' },
      { id: 'tax_in', type: 'money', label: 'gstRate_col_taxIn' },
      { id: 'taxable_purchase', type: 'money', label: 'gstRate_col_taxablePurchase', cost: true },
      { id: 'tax_out', type: 'money', label: 'gstRate_col_taxOut' },
    ],
  },
];
