/*
 * Builds the part of a report screen above the rows: actions, period, parameters, view switch,
 * notes and then the figures or the reason why there are none. Everything is derived from the
 * `report` model, and the order of the checks in `body` decides which reason the user sees. The
 * state kept here is which record is being picked and which sections are unfolded. Both the chips
 * and the empty state set `picking`, so they open the same search sheet.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { gstSectionNotes } from '@/features/reports/model/gstLabels';
import { entryFor } from '@/features/reports/model/rowValues';
import type { ReportModel } from '@/features/reports/run/useReport';
import { Segmented } from '@/ui/controls/Segmented';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Note } from '@/ui/text/Note';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { outdatedLook } from '../content/cellLook';
import { NoBankAccount } from '../content/NoBankAccount';
import { SectionCards } from '../content/SectionCards';
import { SummaryCards } from '../content/SummaryCards';
import { GstErrorsBar } from '../gst/GstErrorsBar';
import { AsOfNote, ReportWait } from '../ReportWait';
import { type PickedKind, pickedKinds, RecordPickSheet } from '../sheets/RecordPickSheet';
import { PeriodBar } from './PeriodBar';
import { ReportActions } from './ReportActions';
import { ColumnChips, OptionHelps, ParamChips } from './ReportChips';

interface WithReport {
  readonly report: ReportModel;
}

const headStyles = themed(({ space }) => ({
  head: { gap: space[3], paddingBottom: space[3] },
  figures: { gap: space[3] },
}));

/** These two reports add up the balances of parties in different ways. A note in each report explains how. */
const receivableNotes: Readonly<Record<string, PlainMessageId | undefined>> = {
  trial_balance: 'report_trialBalanceNets',
  balance_sheet: 'report_balanceSheetNets',
};

/**
 * The notes are independent of each other, so several can appear at once. The one about entries
 * still pending on the device waits until the report is ready.
 */
function Notes({ report }: WithReport) {
  const t = useT();
  // A report that has no definition, or whose id is not in the table, gets no such note. The
  // table's type includes `undefined` so that this case has to be handled.
  const receivableNote = receivableNotes[report.def?.id ?? ''];
  const sectionNote = entryFor(gstSectionNotes, report.filters.section);
  const { asOf, pendingOnDevice } = report;
  return (
    <>
      {report.ownOnly && <Note icon="user">{t('reports_ownOnly')}</Note>}
      {receivableNote && <Note icon="info">{t(receivableNote)}</Note>}
      {sectionNote && <Note icon="info">{t(sectionNote)}</Note>}
      {report.gstExports && report.gstNeedsFirm && <Note icon="info">{t('gstr1_pickFirmHelp')}</Note>}
      <AsOfNote asOf={asOf} />
      {pendingOnDevice > 0 && report.ready && (
        <Note icon="cloud-off">{t('report_pendingNote', { count: pendingOnDevice })}</Note>
      )}
    </>
  );
}

/**
 * Everything above a report's rows. If there are no rows to show, also the reason, e.g. that the user must choose a
 * party first.
 */
export function ReportHead({ report }: WithReport) {
  const styles = useStyles(headStyles);
  const t = useT();
  // The kind of record whose search sheet is open, or null if it is closed. The sheet is drawn
  // outside `body`, so it does not depend on which of the results below is returned.
  const [picking, setPicking] = useState<PickedKind | null>(null);
  // Stored here, because `SectionCards` is unmounted while a report loads.
  const [unfolded, setUnfolded] = useState<Readonly<Record<string, boolean>>>({});

  // Returns the first of these that applies: a prompt for a missing party or item, the waiting
  // state, the hint about the bank account, or the figures. The order matters, because each step
  // relies on the earlier ones having been ruled out.
  function body() {
    // If both are missing, the party is asked for first. Once it is chosen and no longer listed in
    // `missing`, the next render asks for the item.
    const kind = (['party', 'item'] as const).find((each) => report.missing.includes(pickedKinds[each].param));
    if (kind) {
      const { icon, pick, why } = pickedKinds[kind];
      const action = { label: t(pick), icon, onPress: () => setPicking(kind) };
      return <EmptyState icon={icon} title={t(pick)} body={t(why)} action={action} />;
    }
    // Until there is an answer, `ReportWait` takes the place of the figures and column chips.
    if (report.unanswered) return <ReportWait report={report} />;
    // The party and the item were handled above, so whatever is still missing is taken to be the
    // bank account. A new kind of required parameter needs its own check before this line, or the
    // user would be told about a bank account instead.
    if (report.missing.length > 0) return <NoBankAccount />;
    return (
      <>
        {(report.summary.length > 0 || report.sectioned) && (
          <View aria-busy={report.outdated} style={[styles.figures, report.outdated && outdatedLook]}>
            <SummaryCards metrics={report.summary} />
            <SectionCards
              report={report}
              unfolded={unfolded}
              onFold={(id, open) => setUnfolded({ ...unfolded, [id]: open })}
            />
          </View>
        )}
        <ColumnChips report={report} />
      </>
    );
  }

  // The chips for the period and parameters are drawn whatever `body` returns, so the user can
  // still change them while a report loads or lacks a choice. The view switch needs at least two
  // views.
  return (
    <View style={styles.head}>
      <ReportActions report={report} />
      {report.dated && <PeriodBar report={report} />}
      <ParamChips report={report} onPick={setPicking} />
      <OptionHelps report={report} />
      {report.gstErrors.shown && <GstErrorsBar bar={report.gstErrors} />}
      {report.views.length > 1 && (
        <Segmented
          label={t('report_view')}
          value={report.view ?? 'simple'}
          options={report.viewOptions.map(({ id, label }) => ({ id, label: t(label) }))}
          onChange={report.setView}
        />
      )}
      <Notes report={report} />
      {body()}
      {picking && <RecordPickSheet report={report} kind={picking} onClose={() => setPicking(null)} />}
    </View>
  );
}
