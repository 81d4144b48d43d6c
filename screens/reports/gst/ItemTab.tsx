/*
 * Lists the items with GST findings and lets the user correct their HSN code and tax in place. A
 * card reports typed text directly to the review model, but for a search or a tax choice it only
 * asks the tab to open a sheet. The tab holds that one sheet for all cards and writes the picked
 * value to the item whose id the request carried.
 */
import { memo, useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { gstErrorsOf } from '@/features/reports/gst/gstErrors';
import type { ReviewItemRow } from '@/features/reports/gst/gstReviewRows';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { PickerField } from '@/ui/fields/PickerField';
import { Card } from '@/ui/page/Card';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { useStyles } from '@/ui/theme/useStyles';
import { HsnPickerSheet } from '../../shared/fields/HsnPickerSheet';
import { sameRowProps } from '../../shared/lists/sameRowProps';
import { CheckRow, Findings, ProblemLines, reviewStyles, type WithReview } from './reviewParts';

/**
 * Says which sheet is open and for which item. It holds the id and not the row, so the sheet reads
 * the item's current values each time it is drawn.
 */
interface ItemSheet {
  readonly kind: 'hsn' | 'tax';
  readonly id: string;
}

/**
 * Both callbacks receive the item's id, so the tab can hand the same two functions to every card
 * instead of making new ones for each row.
 */
interface ItemCardProps {
  readonly row: ReviewItemRow;
  readonly editable: boolean;
  readonly onHsn: (id: string, text: string) => void;
  readonly onSheet: (sheet: ItemSheet) => void;
}

/**
 * Typing in one input changes the review and redraws the tab. `memo` lets the other cards skip
 * that work when `sameRowProps` finds their props the same, which matters with many forms on the
 * page. Anything a card shows must therefore reach it through its props or a hook.
 */
const ItemCard = memo(function ItemCard({ row, editable, onHsn, onSheet }: ItemCardProps) {
  const styles = useStyles(reviewStyles);
  const t = useT();
  const { id, name, problem, errors, warnings } = row;
  // The errors are split by field: those for the HSN code also mark the input, while those for the
  // unit appear as text under the unit, which can't be edited here.
  const hsnErrors = gstErrorsOf(errors, 'hsn');
  // One error is enough for the red status, even if the row has warnings too. A row without errors
  // gets the warning status.
  const faulty = errors.length > 0;
  // A plain function that returns an element, used for values that can't be edited. An empty value
  // shows as a dash, for example "Unit: —".
  const fact = (label: string, value: string) => <Text variant="muted">{`${label}: ${value || '—'}`}</Text>;
  // The search button inside the HSN input. It leaves the text alone; the code picked in the sheet
  // later arrives through the same `setItemHsn` as typed text.
  const search = (
    <Button
      variant="ghost"
      icon="search"
      accessibilityLabel={t('gstErr_hsnSearch')}
      disabled={!editable}
      onPress={() => onSheet({ kind: 'hsn', id })}
    />
  );
  return (
    <Card style={styles.card}>
      <View style={styles.lines}>
        <View style={styles.line}>
          <Text variant="heading" style={styles.rest}>
            {name}
          </Text>
          <StatusBadge
            icon="alert"
            tone={faulty ? 'danger' : 'warning'}
            label={t(faulty ? 'gstErr_errorStatus' : 'gstErr_warningStatus')}
          />
        </View>
        {fact(t('gstErr_colUnit'), row.unit)}
        <ProblemLines codes={gstErrorsOf(errors, 'unit')} />
      </View>
      {row.hsnEditable ? (
        <FieldWithHelp label={t('gstErr_colHsn')}>
          <Input
            accessibilityLabel={`${t('gstErr_colHsn')} · ${name}`}
            keyboardType="number-pad"
            maxLength={8}
            editable={editable}
            invalid={problem !== null || hsnErrors.length > 0}
            button={search}
            value={row.hsn}
            onChangeText={(text) => onHsn(id, text)}
          />
          <ProblemLines codes={hsnErrors} problem={problem} />
        </FieldWithHelp>
      ) : (
        fact(t('gstErr_colHsn'), row.hsn)
      )}
      {row.taxEditable ? (
        <FieldWithHelp label={t('gstErr_colTax')}>
          <PickerField
            label={t('gstErr_colTax')}
            value={row.taxLabel}
            disabled={!editable}
            onPress={() => onSheet({ kind: 'tax', id })}
          />
          <ProblemLines warning codes={warnings} />
        </FieldWithHelp>
      ) : (
        fact(t('gstErr_colTax'), row.taxLabel)
      )}
    </Card>
  );
}, sameRowProps);

export function ItemTab({ review }: WithReview) {
  const t = useT();
  // Null means that no sheet is open. Since there is a single value, the HSN sheet and the tax
  // sheet can't be open together. Each is mounted only while needed, so its own state starts
  // afresh for the next item. If the item is no longer in the list, the tax sheet simply has no
  // chosen value.
  const [sheet, setSheet] = useState<ItemSheet | null>(null);
  const close = () => setSheet(null);
  return (
    <>
      <CheckRow label={t('gstErr_unitsAsOthers')} checked={review.unitsAsOthers} onChange={review.setUnitsAsOthers} />
      <Findings
        rows={review.items}
        card={(row) => (
          <ItemCard
            key={row.id}
            row={row}
            editable={review.canEditItems}
            onHsn={review.setItemHsn}
            onSheet={setSheet}
          />
        )}
      />
      {sheet?.kind === 'hsn' && (
        <HsnPickerSheet open onPick={(code) => review.setItemHsn(sheet.id, code)} onClose={close} />
      )}
      {sheet?.kind === 'tax' && (
        <OptionSheet
          open
          title={t('gstErr_colTax')}
          options={review.taxChoices.map(({ id, label }) => ({ value: id, label }))}
          value={review.items.find(({ id }) => id === sheet.id)?.taxId}
          onPick={(choice) => review.setItemTax(sheet.id, choice)}
          onClose={close}
        />
      )}
    </>
  );
}
