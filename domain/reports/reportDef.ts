// Titles, labels and help texts are message ids. Their type is `string`, since `domain/` cannot import the message
// catalogue.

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
  /** Key of the parameter's value in a request. Parameters with the same id have the same type in all reports. */
  readonly id: string;
  readonly type: ReportParamType;
  readonly required?: true;
  readonly label?: string;
  readonly options?: readonly string[];
  readonly option_labels?: Readonly<Record<string, string>>;
  /** Label of the entry that means no choice, e.g. all parties. */
  readonly any_label?: string;
  /** The screen has no control for this parameter: the value comes from a link or another screen. */
  readonly hidden?: true;
  /** The views in which the parameter's control is shown. Absent means all views. */
  readonly views?: readonly string[];
  readonly default?: string;
  /**
   * Only for a parameter of the type "firm": the report always covers a single firm, at first the company's default
   * one.
   */
  readonly no_all?: true;
  readonly help?: string;
}

/**
 * Values of the types "balance" and "drcr" are positive for an amount to receive (debit), and negative for an amount to
 * pay (credit).
 */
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
  /** Shown only to members who can see costs. */
  readonly cost?: true;
  /** Not part of the report's summary. The assistant shows this figure if a question asks for it. */
  readonly asked?: true;
}

export interface ReportColumnDef {
  /** Key of the column's value in each row. */
  readonly id: string;
  readonly type: ReportValueType;
  readonly label: string;
  readonly views?: readonly string[];
  /** "list" offers the values that occur in the result. If absent, the column's type decides. */
  readonly filter?: 'list' | 'none';
  /** Label for an empty cell. */
  readonly empty_label?: string;
  /** Not shown on the screen. Excel files include the column, and printouts do if its print option is chosen. */
  readonly export_only?: true;
  /** The statuses that the column's filter offers. */
  readonly choices?: readonly string[];
  /** Key of the free quantity in each row, which is shown after the column's own quantity. */
  readonly free?: string;
  /** Shown only to members who can see costs. */
  readonly cost?: true;
  /**
   * Key of the value in each row that says how the date is shown: "dd_mm_yy" as day, month and year, or "mm_yy" as
   * month and year.
   */
  readonly date_format?: string;
  /** The column is only shown while this parameter has a value. */
  readonly param?: string;
}

export interface ReportPrintOptionDef {
  readonly id: string;
  readonly label: string;
  /**
   * The columns that this option adds to the printout. If several options list the same column, choosing one of them is
   * enough.
   */
  readonly columns: readonly string[];
  /** Every printout has the column that this option names, so the user is not offered a choice. */
  readonly fixed?: true;
  readonly default?: true;
  /** Adds the item lines of each document. */
  readonly details?: true;
  /** Leaves out rows with this status. */
  readonly exclude_status?: string;
}

export interface ReportSectionDef {
  readonly id: string;
  readonly title: string;
  readonly columns: readonly ReportColumnDef[];
  /** Ids of the lines of the GST return that the section's rows show. */
  readonly lines?: readonly string[];
  readonly no_header?: true;
}

/** An Excel file with its own title and file name. It always has all columns. */
export interface ReportExcelDef {
  readonly title: string;
  readonly layout: 'plain';
}

export type ReportExportKind = 'xlsx' | 'print' | 'gst-json' | 'share';

export interface ReportDef {
  /**
   * Also used in URLs, in the device's preferences, and in the keys of report results that are saved for offline use.
   */
  readonly id: string;
  readonly group: string;
  readonly title: string;
  readonly description: string;
  /** Permission for the whole report. */
  readonly perm: 'reports.view' | 'reports.stock';
  /** Permission for the report with only the member's own bills. */
  readonly own_perm?: 'reports.own_sales';
  /** The report shows costs or profit, so it also needs the permission to see costs. */
  readonly cost?: true;
  /** The period consists of whole months, or is one financial year. Absent means any period. */
  readonly period?: 'month' | 'fy';
  readonly excel?: ReportExcelDef;
  readonly params: readonly ReportParamDef[];
  /** The default is the first view that is not in `popup_views`. */
  readonly views?: readonly string[];
  readonly popup_views?: readonly string[];
  readonly view_labels?: Readonly<Record<string, string>>;
  readonly summary: readonly ReportSummaryDef[];
  /** Empty if the report has sections. */
  readonly columns: readonly ReportColumnDef[];
  readonly sections?: readonly ReportSectionDef[];
  /**
   * Kind of record that a column shows, by column id. The app does not use it: a tap on a row opens the record that the
   * row itself refers to.
   */
  readonly drill?: Readonly<Record<string, 'document' | 'party' | 'item'>>;
  readonly exports: readonly ReportExportKind[];
  /** The report has few rows, so the assistant lists them all in its answer. */
  readonly answer_rows?: true;
  readonly print_options?: readonly ReportPrintOptionDef[];
  /**
   * Only for statements: ids of all lines that can occur. The message id of a line's label is "report_" followed by the
   * line's id.
   */
  readonly lines?: readonly string[];
  /** Column that groups the rows: each of its values becomes a heading. */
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
