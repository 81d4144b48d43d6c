/*
 * Lists the parties and the invoices with GST errors. Unlike items, these records are not edited
 * in the list: both tabs turn their rows into the same kind of card, and pressing a card asks the
 * review model to open the record. The model also holds the one setting offered here, the check
 * box above the invoices.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Touchable } from '@/ui/controls/Touchable';
import { Card } from '@/ui/page/Card';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useStyles } from '@/ui/theme/useStyles';
import { CheckRow, Findings, ProblemLines, reviewStyles, type WithReview } from './reviewParts';

interface FindingProps {
  readonly title: string;
  /**
   * Shown on one line in this order. Empty texts are dropped before joining, so "Regular", "" and
   * "Kerala" give "Regular · Kerala" without a stray separator.
   */
  readonly facts: readonly string[];
  readonly errors: readonly string[];
  /**
   * Left out by the party tab. The default is an empty list, for which no warning lines are drawn.
   */
  readonly warnings?: readonly string[];
  readonly onPress: () => void;
}

/** A record with errors. Pressing it opens the record's own page, where the user can correct them. */
function Finding({ title, facts, errors, warnings = [], onPress }: FindingProps) {
  const styles = useStyles(reviewStyles);
  return (
    <Touchable accessibilityRole="button" onPress={onPress} style={({ pressed }) => pressed && styles.pressed}>
      <Card style={styles.lines}>
        <View style={styles.line}>
          <Text variant="heading" style={styles.rest}>
            {title}
          </Text>
          <Icon name="chevron-right" size={20} />
        </View>
        <Text variant="muted">{facts.filter(Boolean).join(' · ')}</Text>
        <ProblemLines codes={errors} />
        <ProblemLines warning codes={warnings} />
      </Card>
    </Touchable>
  );
}

/**
 * The banner explains what to do with the cards, so it appears only when there are some. An empty
 * list shows just the empty state of `Findings`.
 */
export function PartyTab({ review }: WithReview) {
  const t = useT();
  return (
    <>
      {review.parties.length > 0 && (
        <Note icon="info" tone="info">
          {t('gstErr_partyBanner')}
        </Note>
      )}
      <Findings
        rows={review.parties}
        card={({ id, name, gstTypeLabel, gstin, stateName, errors }) => (
          <Finding
            key={id}
            title={name}
            facts={[t(gstTypeLabel), gstin, stateName]}
            errors={errors}
            onPress={() => review.openParty(id)}
          />
        )}
      />
    </>
  );
}

/**
 * The check box and the note stay even when the list is empty, so the setting can still be changed
 * back after the last invoice has gone. The whole row is passed on when a card is pressed, where a
 * party needs only its id.
 */
export function InvoiceTab({ review }: WithReview) {
  const t = useT();
  return (
    <>
      <CheckRow
        label={t('gstErr_emptyStateIntra')}
        checked={review.emptyStateIntra}
        onChange={review.setEmptyStateIntra}
      />
      <Note icon="info" tone="info">
        {t('gstErr_invoiceBannerTap')}
      </Note>
      <Findings
        rows={review.invoices}
        card={(invoice) => (
          <Finding
            key={invoice.id}
            title={invoice.number}
            facts={[invoice.partyName, invoice.type, invoice.stateName]}
            errors={invoice.errors}
            warnings={invoice.warnings}
            onPress={() => review.openInvoice(invoice)}
          />
        )}
      />
    </>
  );
}
