// Titles, labels and helps are message ids. They are plain text here, since the service knows no catalogue of texts.

export type ReportParamType =
  | 'date'
  | 'firm'
  | 'godown'
  | 'party'
  | 'item'
  | 'user'
  | 'category'
  | 'party_group'
  | 'bank'
  | 'enum'
  | 'toggle'
  | 'text';

export interface ReportParamDef {
  /** The key of its value in a request. One id always has the same type. */
  readonly id: string;
  readonly type: ReportParamType;
  readonly required?: true;
  readonly label?: string;
  readonly options?: readonly string[];
  readonly option_labels?: Readonly<Record<string, string>>;
  /** Names the entry that stands for no choice. */
  readonly any_label?: string;
  /** It has no control: its value comes from a link or another screen. */
  readonly hidden?: true;
  /** Its control is offered in these views only. */
  readonly views?: readonly string[];
  readonly default?: string;
  /** Of a firm: the report is of one firm, the default one until another is chosen. */
  readonly no_all?: true;
  readonly help?: string;
}

/** A "balance" and a "drcr" are positive to receive (debit) and negative to pay (credit). */
export type ReportValueType =
  | 'text'
  | 'date'
  | 'money'
  | 'qty'
  | 'count'
  | 'percent'
  | 'days'
  | 'balance'
  | 'drcr'
  | 'status'
  | 'payment_types'
  | 'breakup'
  | 'bank_txn'
  | 'line'
  | 'state'
  | 'gst_section'
  | 'gst_line';

export interface ReportSummaryDef {
  readonly id: string;
  readonly type: Extract<ReportValueType, 'money' | 'count' | 'qty' | 'balance'>;
  readonly label: string;
  /** Only for members who may see costs. */
  readonly cost?: true;
  /** Answers a question. The report itself shows it by its rows. */
  readonly asked?: true;
}

export interface ReportColumnDef {
  /** The key of its cell in each row. */
  readonly id: string;
  readonly type: ReportValueType;
  readonly label: string;
  readonly views?: readonly string[];
  /** "list" offers the values that the result holds. Absent, the type decides. */
  readonly filter?: 'list' | 'none';
  /** Stands in an empty cell. */
  readonly empty_label?: string;
  /** Not on the screen: in a workbook, and on paper through a print option. */
  readonly export_only?: true;
  /** The statuses that its filter offers. */
  readonly choices?: readonly string[];
  /** The key of the row's free quantity, which is shown behind this one. */
  readonly free?: string;
  /** Only for members who may see costs. */
  readonly cost?: true;
  /** The key under which the row names the format of this date. */
  readonly date_format?: string;
  /** The column is there only while this parameter has a value. */
  readonly param?: string;
}

export interface ReportPrintOptionDef {
  readonly id: string;
  readonly label: string;
  /** Printed only when one of their options is chosen. */
  readonly columns: readonly string[];
  /** Every printout has it: it is neither offered nor sent. */
  readonly fixed?: true;
  readonly default?: true;
  /** Adds the item lines of every document. */
  readonly details?: true;
  /** Leaves out the rows of this status. */
  readonly exclude_status?: string;
}

export interface ReportSectionDef {
  readonly id: string;
  readonly title: string;
  readonly columns: readonly ReportColumnDef[];
  /** The ids of the return's lines that its rows carry. */
  readonly lines?: readonly string[];
  readonly no_header?: true;
}

/** A workbook with a title and a file name of its own, and always all columns. */
export interface ReportExcelDef {
  readonly title: string;
  readonly layout: 'plain';
}

export type ReportExportKind = 'xlsx' | 'print' | 'gst-json' | 'share';

export interface ReportDef {
  /** Stands in addresses, in the device's preferences and in the key of a saved copy. */
  readonly id: string;
  readonly group: string;
  readonly title: string;
  readonly description: string;
  /** The right that opens it in full. */
  readonly perm: 'reports.view' | 'reports.stock';
  /** The right that opens it for the member's own bills. */
  readonly own_perm?: 'reports.own_sales';
  /** It reveals cost or profit, and needs the right to see those as well. */
  readonly cost?: true;
  /** Its period is whole months, or one financial year. */
  readonly period?: 'month' | 'fy';
  readonly excel?: ReportExcelDef;
  readonly params: readonly ReportParamDef[];
  /** The first that is no pop-up is the default. */
  readonly views?: readonly string[];
  readonly popup_views?: readonly string[];
  readonly view_labels?: Readonly<Record<string, string>>;
  readonly summary: readonly ReportSummaryDef[];
  /** Empty where the report has sections. */
  readonly columns: readonly ReportColumnDef[];
  readonly sections?: readonly ReportSectionDef[];
  /** The kind of record that a column names. What a tap opens is decided by the row's own reference. */
  readonly drill?: Readonly<Record<string, 'document' | 'party' | 'item'>>;
  readonly exports: readonly ReportExportKind[];
  /** Its rows are few, and an answer lists them. */
  readonly answer_rows?: true;
  readonly print_options?: readonly ReportPrintOptionDef[];
  /** Of a statement: every line that it may hold, named by "report_" and the id. */
  readonly lines?: readonly string[];
  /** The column whose value gathers rows under a heading. */
  readonly group_by?: string;
}

export interface ReportGroupDef {
  readonly id: string;
  readonly label: string;
}

export interface ReportCatalogue {
  readonly version: number;
  readonly groups: readonly ReportGroupDef[];
  readonly reports: readonly ReportDef[];
}
