import type { T } from '@/core/messages/useT';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { ADVANCE_MODE } from '@/domain/ledger/posting';
import { transferKinds } from '@/domain/ledger/transfer';
import { DISCOUNT_MODE } from '@/domain/payments/receiptModes';
import type { ReportColumnDef } from '@/domain/reports/reportDef';
import { accountWords } from '../../cashbank/chart/systemAccounts';
import { receiptModeOptions } from '../../shared/payments/paymentModes';
import { lineText, reportModeText } from './cellView';
import { gst3bLineLabels, gstLineLabel, gstSectionLabels } from './gstLabels';
import { catalogueLabel, reportDefs, reportSections } from './reportDefs';
import {
  accountTypeLabels,
  CANCELLED_ENDING,
  categoryTypeLabels,
  detailColumnLabels,
  fixedCategoryLabels,
  fixedNameLabels,
  type LabelTable,
  reportDocTypeText,
  reportStatuses,
} from './reportLabels';

const cancellable = [...DocTypeSets.posting, 'payment_in', 'payment_out'];

const docTypes = [
  ...DocTypeSpecs.all.map(({ docType }) => docType),
  ...['payment_in', 'payment_out', 'party_opening'],
  ...transferKinds,
  ...cancellable.map((kind) => kind + CANCELLED_ENDING),
];

/** Placeholders that the service fills in. */
const openPlaces = { bank: '{bank}', to: '{to}' };

/**
 * The words for the codes in report rows. They are sent with each Excel export, because the service writes the file but
 * does not translate.
 */
export function exportValueLabels(t: T): Readonly<Record<string, string>> {
  const labels: Record<string, string> = {};
  const put = (key: string, label: string | null | undefined) => {
    if (label) labels[key] = t(catalogueLabel(label));
  };
  const putTable = (family: string, table: LabelTable) => {
    for (const [code, label] of Object.entries(table)) put(`${family}.${code}`, label);
  };
  const putEmpty = ({ id, empty_label }: ReportColumnDef) => put(`empty.${id}`, empty_label);

  for (const [status, { label }] of Object.entries(reportStatuses)) put(`status.${status}`, label);
  for (const kind of docTypes) labels[`doc_type.${kind}`] = reportDocTypeText(kind, t);
  for (const [name, label] of Object.entries(fixedNameLabels)) labels[`name.${name}`] = t(label, openPlaces);
  for (const { id: mode } of receiptModeOptions) labels[`mode.${mode}`] = reportModeText(mode, t);
  putTable('word', { total: 'report_total', point_balance: 'report_pointBalance' });
  putTable('bank', { forward: 'report_bankForward', opening: 'report_bankOpening' });
  labels['bank.to'] = t('report_bankTo', openPlaces);
  labels['bank.from'] = t('report_bankFrom', openPlaces);
  putTable('account_type', accountTypeLabels);
  putTable('category', fixedCategoryLabels);
  putTable('category_type', categoryTypeLabels);
  putTable('detail', { title: 'report_itemDetails', ...detailColumnLabels });
  for (const column of reportDefs.flatMap(({ columns }) => columns)) putEmpty(column);
  for (const id of reportDefs.flatMap(({ lines = [] }) => lines)) labels[`line.${id}`] = lineText({ id }, t);

  const sections = reportDefs.flatMap(reportSections);
  for (const { id, title } of sections) put(`section.${id}`, title);
  putTable('gst_line', gst3bLineLabels);
  for (const { id, lines = [], columns } of sections) {
    for (const line of lines) put(`gst_line.${line}`, gstLineLabel(line));
    for (const column of columns) {
      put(`col.${id}.${column.id}`, column.label);
      putEmpty(column);
    }
  }
  return labels;
}

/**
 * The labels for codes in an Excel export. Adds e.g. the sections of GSTR-1 to `exportValueLabels`: the file would
 * otherwise show their codes.
 */
export function workbookValueLabels(t: T): Readonly<Record<string, string>> {
  const sections = Object.entries(gstSectionLabels).map(([id, label]) => [
    `gst_section.${id}`,
    t(catalogueLabel(label)),
  ]);
  return {
    ...exportValueLabels(t),
    ...accountWords(t),
    [`mode.${ADVANCE_MODE}`]: reportModeText(ADVANCE_MODE, t),
    [`mode.${DISCOUNT_MODE}`]: reportModeText(DISCOUNT_MODE, t),
    'word.free': t('printCol_free_qty'),
    ...Object.fromEntries(sections),
  };
}
