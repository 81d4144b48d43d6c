/*
 * Shows the GST errors of a period in four tabs and lets the user correct them. The route
 * parameters feed one review model, which is handed to the chosen tab and to the footer, so edits
 * outlive a change of tab and are saved or discarded together. Until there is a result, a notice
 * takes the place of both the tabs and the footer. Leaving with unsaved edits first opens a sheet
 * that asks about them.
 */
import { useT } from '@/core/messages/useT';
import { useInFront } from '@/core/navigation/inFront';
import { paths } from '@/core/navigation/paths';
import { useGstErrorReview } from '@/features/reports/gst/useGstErrorReview';
import { useAction } from '@/features/shared/editing/useAction';
import { useEditorExit } from '@/features/shared/editing/useEditorExit';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useNavigate, useRouteParams } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { HubTabs } from '@/ui/controls/HubTabs';
import { Card } from '@/ui/page/Card';
import { EditorFrame } from '@/ui/page/EditorFrame';
import { Loading, NotAllowed } from '@/ui/page/PageStates';
import { SideBySide } from '@/ui/page/SideBySide';
import { UnsavedSheet } from '@/ui/sheets/UnsavedSheet';
import { Note } from '@/ui/text/Note';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { useStyles } from '@/ui/theme/useStyles';
import { RemoveGstinSheet } from '../../shared/firms/GstinChanges';
import { WithoutRateNote } from '../../shared/firms/WithoutRateNote';
import { NotAnswered } from '../NotAnswered';
import { BusinessTab } from './BusinessTab';
import { ItemTab } from './ItemTab';
import { InvoiceTab, PartyTab } from './RecordTabs';
import { reviewStyles, type WithReview } from './reviewParts';

/**
 * The keys are the values of `review.tab`, so a new tab needs an entry here. Each body takes the
 * review as its only required prop, which lets one line of JSX draw whichever is chosen.
 */
const tabBodies = { business: BusinessTab, item: ItemTab, party: PartyTab, invoice: InvoiceTab };

function Answer({ review }: WithReview) {
  const styles = useStyles(reviewStyles);
  const t = useT();
  const { total, tabs } = review;
  // A change of tab swaps the component type, so React discards the old tab's local state, such as
  // how many findings were shown. Whatever must survive has to live in the review model.
  const Body = tabBodies[review.tab];
  return (
    <>
      <Card style={styles.line}>
        <Text variant="heading" style={styles.rest}>
          {t('gstErr_total')}
        </Text>
        <StatusBadge tone={total > 0 ? 'danger' : 'neutral'} label={String(total)} />
      </Card>
      <HubTabs
        label={t('gstErr_title')}
        value={review.tab}
        options={tabs.map(({ id, label, count, needsLook }) => ({
          id,
          label: `${t(label)} · ${count}`,
          icon: needsLook ? 'alert' : undefined,
        }))}
        onChange={review.setTab}
      />
      {review.awaitingSync && <Note icon="cloud">{t('gstErr_waiting')}</Note>}
      <WithoutRateNote />
      <Body review={review} />
    </>
  );
}

function SaveButtons({ review }: WithReview) {
  const t = useT();
  // Saving has two entries: the button calls `run()`, and `RemoveGstinSheet` calls `run(true)`
  // once the user has confirmed there. Both go through the same action, so `busy` covers either of
  // them.
  const { busy, run } = useAction(review.save);
  // Invalid edits block saving but not discarding, so the user can still get rid of them. With
  // nothing changed, both buttons are disabled.
  const { dirty, invalid } = review;
  return (
    <>
      {!(review.tab === 'business' ? review.canEditBusiness : review.canEditItems) && (
        <Note icon="lock">{t('gstErr_readOnly')}</Note>
      )}
      <SideBySide>
        <Button variant="secondary" label={t('discard')} disabled={!dirty || busy} onPress={review.discard} />
        <Button label={t('gstErr_save')} busy={busy} disabled={!dirty || invalid} onPress={() => void run()} />
      </SideBySide>
      <RemoveGstinSheet of={review} onConfirm={() => void run(true)} />
    </>
  );
}

export function GstErrorReviewScreen() {
  const t = useT();
  // A missing date becomes an empty string and a missing firm becomes null. A missing `tab` stays
  // undefined, which leaves the first tab to the model.
  const { from = '', to = '', firm_id: firmId = null, tab } = useRouteParams();
  const review = useGstErrorReview({ from, to, firmId, tab }, { navigate: useNavigate() });
  // Two entries are enough to tell one unsaved name from several. With exactly one, the sheet
  // shows that name; with two or more, it shows the page's title.
  const [firstUnsaved, secondUnsaved] = review.unsaved;
  // Asks about unsaved changes only while this page is on top: below another page, the question would be invisible.
  const exit = useEditorExit(useInFront() && review.unsaved.length > 0, useGoBack(paths.report('gstr1')));

  /** Returns the notice to show until the errors are loaded, or null. "No errors here" would be wrong before that. */
  function noticeWithoutResult() {
    // The order of these checks decides which notice wins. A missing permission comes before
    // everything else, and being offline or having failed comes before loading, so the user gets a
    // retry button instead of an endless loading sign.
    if (!review.allowed) return <NotAllowed />;
    if (!review.dated) return <Note icon="info">{t('report_err_params')}</Note>;
    if (review.offline) return <NotAnswered offline message="gstErr_offline" retry={review.retry} />;
    if (review.error) return <NotAnswered message="gstErr_loadFailed" retry={review.retry} />;
    return review.loading ? <Loading /> : null;
  }
  // Null means that the errors can be drawn. The footer tests the same value, so the save buttons
  // don't appear beside a notice.
  const notice = noticeWithoutResult();

  return (
    <EditorFrame
      title={t('gstErr_title')}
      subtitle={review.subtitle || undefined}
      backLabel={t('report_back')}
      onBack={exit.back}
      busy={review.saving}
      footer={!notice && review.editable && <SaveButtons review={review} />}
    >
      {notice ?? <Answer review={review} />}
      <UnsavedSheet
        open={exit.asking}
        name={firstUnsaved && !secondUnsaved ? firstUnsaved : t('gstErr_title')}
        onDiscard={() => exit.leave()}
        onKeepEditing={exit.keepEditing}
      />
    </EditorFrame>
  );
}
