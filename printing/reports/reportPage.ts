import { esc } from '../html/esc';
import { htmlDocument, markup } from '../html/markup';
import { PAGE_TYPE, pageRules } from '../html/paper';
import type { PrintPair } from '../model/printPair';

export interface ReportPageColumn {
  readonly label: string;
  readonly align: 'start' | 'end';
}

export interface ReportRowStyle {
  /** The depth of the row in a report with levels. 0 is the top. */
  readonly level: number;
  readonly kind: 'line' | 'group' | 'total';
}

export interface ReportSection {
  readonly title: string;
  readonly columns: readonly ReportPageColumn[];
  readonly rows: readonly (readonly string[])[];
}

/** A report or another table, with every text ready to print. */
export interface ReportPage extends ReportSection {
  readonly company: { readonly name: string; readonly gstin: string };
  readonly subtitle?: string;
  /** Facts about the report's subject, e.g. the party of a statement. */
  readonly head?: readonly PrintPair[];
  readonly generated: string;
  readonly summary: readonly PrintPair[];
  /** The styles of the main table's rows, in the same order. */
  readonly rowStyles?: readonly ReportRowStyle[];
  readonly sections?: readonly ReportSection[];
  readonly note?: string;
  readonly landscape?: boolean;
  /** One more table, after the note. */
  readonly extra?: ReportSection;
}

const { div, table, td, tr } = markup;

/** The headings of number columns may wrap. Otherwise a report with many columns would be wider than its paper. */
const reportCss = `*{box-sizing:border-box}
body{${PAGE_TYPE};font-size:10.5px;margin:0}
h1{font-size:16px;margin:0}
h2{font-size:13px;margin:6px 0 0}
.muted{color:#555}
.small{font-size:.9em}
.bold{font-weight:600}
.num{text-align:right;white-space:nowrap;font-variant-numeric:tabular-nums}
th.num{white-space:normal}
.summary{display:flex;flex-wrap:wrap;gap:6px 18px;margin:8px 0 10px;padding:6px 0;border-top:1px solid #ccc;border-bottom:1px solid #ccc}
table{border-collapse:collapse;width:100%}
thead{display:table-header-group}
th{text-align:left;background:#eef1f5;border-bottom:1px solid #999;padding:4px 5px;font-weight:600}
td{padding:3px 5px;border-bottom:1px solid #e3e3e3;vertical-align:top}
tr{break-inside:avoid}
tr.total td{border-top:1px solid #999}
.note{margin-top:6px}
h2.extra{margin:14px 0 6px;break-after:avoid}
table.head{width:auto;margin:6px 0}
table.head td{border:none;padding:1px 12px 1px 0}`;

const rowClasses = { line: '', group: 'bold', total: 'bold total' } as const;

function grid({ columns, rows }: ReportSection, styles: readonly ReportRowStyle[] = []): string {
  const classes = columns.map(({ align }) => (align === 'end' ? 'num' : ''));
  const head = columns.map(({ label }, at) => `<th class="${classes[at]}">${esc(label)}</th>`);
  const body = rows.map((row, index) => {
    const style = styles[index];
    const indent = style && style.level > 0 ? ` style="padding-left:${5 + 14 * style.level}px"` : '';
    const cells = row.map((text, at) => `<td class="${classes[at] ?? ''}"${at === 0 ? indent : ''}>${esc(text)}</td>`);
    return `<tr${style ? ` class="${rowClasses[style.kind]}"` : ''}>${cells.join('')}</tr>`;
  });
  return table(`<thead>${tr(head.join(''))}</thead><tbody>\n${body.join('\n')}\n</tbody>`);
}

const section = (part: ReportSection) => `<h2 class="extra">${esc(part.title)}</h2>\n${grid(part)}`;

const headRow = ({ label, value }: PrintPair) => tr(td(esc(label), 'bold') + td(esc(value)));

const metric = ({ label, value }: PrintPair) =>
  div(div(esc(label), 'muted small') + div(esc(value), 'bold num'), 'metric');

export function renderReportHtml(page: ReportPage): string {
  const { company, title, subtitle, head = [], summary, sections = [], note, extra } = page;
  const pieces = [
    `<h1>${esc(company.name)}</h1>`,
    company.gstin && div(`GSTIN: ${esc(company.gstin)}`, 'muted'),
    `<h2>${esc(title)}</h2>`,
    subtitle && div(esc(subtitle)),
    head.length > 0 && table(head.map(headRow).join(''), 'head'),
    div(esc(page.generated), 'muted small'),
    summary.length > 0 && div(summary.map(metric).join(''), 'summary'),
    page.columns.length > 0 && grid(page, page.rowStyles),
    ...sections.map(section),
    note && div(esc(note), 'note muted small'),
    extra && section(extra),
  ];
  return htmlDocument({
    title,
    css: `${pageRules('A4', page.landscape ? 'landscape' : 'portrait', '10mm')}\n${reportCss}`,
    body: pieces.filter(Boolean).join('\n'),
  });
}
