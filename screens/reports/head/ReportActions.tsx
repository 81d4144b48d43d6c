/*
 * Offers a report's print, export and share buttons and decides what happens between the press and
 * the work. A press either runs the job at once, opens a sheet whose answer starts it, or sets the
 * job aside until the user confirms a warning. All jobs go through one `run`, and its `running`
 * state is given to every button.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { GstFormat } from '@/features/reports/output/gstFiles';
import type { ReportFileResult } from '@/features/reports/output/outputJob';
import { useReportAction } from '@/features/reports/output/useReportAction';
import type { ReportModel } from '@/features/reports/run/useReport';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { OutputButton } from '../OutputButton';
import { ExportSheet } from '../sheets/ExportSheet';
import { PrintOptionsSheet } from '../sheets/PrintOptionsSheet';

type Work = () => Promise<ReportFileResult>;

const actionStyles = themed(({ space }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: space[2] },
  button: { flexGrow: 1, flexBasis: 96 },
  // So wide that on a phone this button wraps to a line of its own.
  share: { flexGrow: 1, flexBasis: 260 },
}));

/**
 * The buttons that print, export and share a report. Some first ask for columns or options, or warn about GST errors.
 */
export function ReportActions({ report }: { readonly report: ReportModel }) {
  const styles = useStyles(actionStyles);
  const t = useT();
  const { running, run } = useReportAction();
  const [sheet, setSheet] = useState<'print' | 'excelOptions' | 'export' | null>(null);
  // Work waiting for the user's consent. It is wrapped in an object because React treats a bare
  // function given to a state setter as an updater and would call it at once, which would start
  // the export.
  const [deferred, setDeferred] = useState<{ readonly work: Work } | null>(null);
  const { gstExports, printOptions } = report;
  const hasOptions = printOptions.length > 0;
  // Two levels of readiness. Exports need only a report that is ready and online, while printing
  // and the ordinary share button also need data that is present and up to date.
  const unavailable = !report.ready || report.offline;
  const lacksData = unavailable || !report.hasData || report.outdated;

  // Builds the props for the buttons of a GST report. `format` decides whether to ask first, and
  // `work` is what then runs. Sharing with the accountant passes its own work but is checked as
  // the JSON format.
  function gstExportProps(format: GstFormat, work: Work = () => report.exportGst(format)) {
    return {
      disabled: unavailable || report.gstChecking,
      // If the report has to ask, the job is only stored here. That opens the confirm sheet, whose
      // button runs it.
      onPress: () => (report.gstAsks(format) ? setDeferred({ work }) : run('export', work)),
    };
  }
  const excel = {
    disabled: unavailable,
    onPress() {
      // Three paths: some reports export everything without a question, those with print options
      // ask for these, and the rest let the user choose columns.
      if (report.sectioned || report.vyaparExcel) run('export', report.exportAll);
      else setSheet(hasOptions ? 'excelOptions' : 'export');
    },
  };
  const share = { disabled: lacksData, onPress: () => run('export', report.shareReport) };
  // Spread first on each button, so that later props replace these: the print button sets its own
  // `kind`, and the share button its own `style`. `as const` keeps `kind` a literal type instead
  // of a plain string.
  const exportProps = { kind: 'export', running, style: styles.button } as const;
  const close = () => setSheet(null);
  // The options sheet doesn't ask about columns, so the export it starts passes the ids of all of
  // them.
  const allColumns = report.exportColumns.map(({ id }) => id);

  return (
    <View style={styles.row}>
      {gstExports && (
        <OutputButton {...exportProps} icon="upload" label={t('gstr1_exportJson')} {...gstExportProps('gst-json')} />
      )}
      {(gstExports || report.canExport) && (
        <OutputButton {...exportProps} label={t('report_export')} {...(gstExports ? gstExportProps('xlsx') : excel)} />
      )}
      {report.canPrint && (
        <OutputButton
          {...exportProps}
          kind="print"
          label={t('report_print')}
          disabled={lacksData}
          onPress={() => (hasOptions ? setSheet('print') : run('print', report.print))}
        />
      )}
      {(gstExports || report.canShare) && (
        <OutputButton
          {...exportProps}
          icon="share"
          label={t('gstr1_shareAccountant')}
          style={styles.share}
          {...(gstExports ? gstExportProps('gst-json', report.shareWithAccountant) : share)}
        />
      )}

      <PrintOptionsSheet
        printOptions={printOptions}
        open={sheet === 'print'}
        onRun={(ids) => run('print', () => report.print(ids))}
        onClose={close}
      />
      <PrintOptionsSheet
        excel
        printOptions={printOptions}
        open={sheet === 'excelOptions'}
        onRun={(ids) => run('export', () => report.exportExcel(allColumns, ids))}
        onClose={close}
      />
      {sheet === 'export' && (
        <ExportSheet report={report} onRun={(ids) => run('export', () => report.exportExcel(ids))} onClose={close} />
      )}
      <ConfirmSheet
        open={deferred !== null}
        title={t('gstr1_unresolvedTitle')}
        body={t('gstr1_unresolvedBody')}
        confirmLabel={t('gstr1_continue')}
        onConfirm={() => {
          setDeferred(null);
          // `deferred` still holds the job here, although the line above has cleared the state:
          // the setter affects the next render, not this one's variable.
          if (deferred) run('export', deferred.work);
        }}
        onClose={() => setDeferred(null)}
      />
    </View>
  );
}
