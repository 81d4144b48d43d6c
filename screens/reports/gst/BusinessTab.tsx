/*
 * Lets the user correct the GST details that belong to the business itself: its turnover and, in
 * one card for each firm, the GSTIN and the state. Nothing is kept here. Values and errors come
 * from the review model, and each edit goes straight back to it, so the screen around this tab can
 * save or discard the edits of its tabs together.
 */
import { View } from 'react-native';
import { stateOptions } from '@/core/messages/gstNames';
import { useT } from '@/core/messages/useT';
import { gstErrorsOf } from '@/features/reports/gst/gstErrors';
import type { ReviewFirmRow } from '@/features/reports/gst/gstReviewRows';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { Card } from '@/ui/page/Card';
import { Text } from '@/ui/text/Text';
import { useStyles } from '@/ui/theme/useStyles';
import { GstinNote } from '../../shared/firms/GstinChanges';
import { ProblemLines, reviewStyles, type WithReview } from './reviewParts';

/**
 * The setters take the firm's id, because the cards share one review model. Without the right to
 * edit, the state picker gets an empty list of options, so `unlisted` hands it the state's name
 * separately from the options.
 */
function FirmCard({ review, firm }: WithReview & { readonly firm: ReviewFirmRow }) {
  const styles = useStyles(reviewStyles);
  const t = useT();
  const { id, name, problem } = firm;
  // Each field gets only the errors picked for it, so its red mark and the lines below it agree.
  // `problem` concerns the GSTIN alone: it marks that input even when there are no error codes,
  // and while it is set it is shown in place of them.
  const [gstinErrors, stateErrors] = [gstErrorsOf(firm.errors, 'gstin'), gstErrorsOf(firm.errors, 'state')];
  return (
    <Card style={styles.card}>
      <Text variant="heading">{name}</Text>
      <FieldWithHelp label={t('gstErr_gstin')}>
        <Input
          accessibilityLabel={`${t('gstErr_gstin')} · ${name}`}
          autoCapitalize="characters"
          autoCorrect={false}
          maxLength={15}
          editable={review.canEditBusiness}
          invalid={problem !== null || gstinErrors.length > 0}
          value={firm.gstin}
          onChangeText={(text) => review.setFirmGstin(id, text)}
        />
        <ProblemLines codes={gstinErrors} problem={problem} />
        <GstinNote change={firm.gstinChange} />
      </FieldWithHelp>
      <FieldWithHelp label={t('gstErr_state')}>
        <OptionPicker
          label={t('gstErr_state')}
          placeholder={t('gstErr_selectState')}
          options={review.canEditBusiness ? stateOptions(t) : []}
          unlisted={firm.stateName}
          value={firm.state}
          disabled={!review.canEditBusiness}
          invalid={stateErrors.length > 0}
          onPick={(code) => review.setFirmState(id, code)}
        />
        <ProblemLines codes={stateErrors} />
      </FieldWithHelp>
    </Card>
  );
}

export function BusinessTab({ review }: WithReview) {
  const styles = useStyles(reviewStyles);
  const t = useT();
  // The turnover is one value for the whole business, so it stands above the firm cards and its
  // setter needs no id. The options carry message ids as labels, which are translated here before
  // the picker gets them.
  const { value, options, errors, set } = review.turnover;
  return (
    <>
      <View style={styles.lines}>
        <FieldWithHelp label={t('gstErr_turnover')} hint={t('gstErr_turnoverHelp')}>
          <OptionPicker
            label={t('gstErr_turnover')}
            placeholder={t('gstErr_selectTurnover')}
            options={options.map(({ id, label }) => ({ value: id, label: t(label) }))}
            value={value}
            disabled={!review.canEditBusiness}
            invalid={errors.length > 0}
            onPick={set}
          />
        </FieldWithHelp>
        <ProblemLines codes={errors} />
      </View>
      {review.firms.map((firm) => (
        <FirmCard key={firm.id} review={review} firm={firm} />
      ))}
    </>
  );
}
