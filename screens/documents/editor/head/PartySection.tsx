import { memo, useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { familyLabels } from '@/features/documents/labels';
import { docFamilyOf } from '@/features/shared/documents/docFamily';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { FieldCell, FieldRow } from '@/ui/fields/FieldRow';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { PickerField } from '@/ui/fields/PickerField';
import { Wrap } from '@/ui/page/Wrap';
import { Note } from '@/ui/text/Note';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { PartySheet } from '../../../shared/fields/PartySheet';
import { FormCard } from '../fields/FormCard';
import { setField } from '../fields/setField';
import { TextField } from '../fields/TextField';
import { useFocusAtFirst } from '../fields/useFocusAtFirst';
import { ReturnRefFields, SupplierBillFields } from './OtherBillFields';
import { PlaceMoveNote } from './PlaceMoveNote';
import { ShippingField } from './ShippingField';

const partyStyles = themed(({ space }) => ({
  row: { flexDirection: 'row', gap: space[1] },
  picker: { flex: 1 },
  remove: { marginRight: -space[2] },
}));

const partyView = (e: DocumentEditor) => ({
  dispatch: e.dispatch,
  pickParty: e.pickParty,
  setPartySearchOpen: e.setPartySearchOpen,
  labels: familyLabels(docFamilyOf(e.state.docType)),
  show: e.show,
  chosen: e.state.partyId !== null,
  name: e.state.partyName,
  phone: e.state.phone,
  billingName: e.state.billingName,
  lockReason: e.partyLockReason,
  error: e.error('party'),
  // Whether the party field has the focus when the form opens. The form of an expense begins with its category.
  takesFocus: e.presentation === 'tab' && !e.expense.on && !(e.isNew && e.state.partyName),
});

type PartyFieldsProps = ReturnType<typeof partyView> & { readonly setPicking: (on: boolean) => void };

const PartyFields = memo(function PartyFields(view: PartyFieldsProps) {
  const { dispatch, labels, show, lockReason, error } = view;
  const styles = useStyles(partyStyles);
  const t = useT();

  const picker = useFocusAtFirst(view.takesFocus);

  function open() {
    view.setPartySearchOpen(true);
    view.setPicking(true);
  }

  return (
    <FieldRow>
      <FieldCell width={280}>
        <FieldWithHelp
          label={t(labels.party)}
          help={t(labels.partyHelp)}
          required={show.partyRequired}
          error={error ? t(error) : undefined}
          hint={lockReason ? t(lockReason) : undefined}
        >
          <View style={styles.row}>
            <View style={styles.picker}>
              <PickerField
                ref={picker}
                label={t(labels.party)}
                value={view.name}
                placeholder={t('sales_partyPlaceholder')}
                invalid={Boolean(error)}
                disabled={Boolean(lockReason)}
                onPress={open}
              />
            </View>
            {view.chosen && !lockReason && (
              <Button
                variant="ghost"
                icon="x"
                accessibilityLabel={t('sales_removeParty')}
                style={styles.remove}
                onPress={() => view.pickParty(null)}
              />
            )}
          </View>
        </FieldWithHelp>
      </FieldCell>
      {show.phone && view.chosen && (
        <FieldCell width={136}>
          <TextField
            label="parties_phone"
            help="helpSale_phone"
            // Read-only, because a document does not store a phone number: a changed one would be lost.
            editable={false}
            value={view.phone}
            onChangeText={setField(dispatch, 'phone')}
          />
        </FieldCell>
      )}
      {show.billingName && (
        <FieldCell width={144}>
          <TextField
            label="sales_billingName"
            help="helpSale_billingName"
            placeholder={t('sales_billingNamePlaceholder')}
            autoComplete="off"
            takesNoCode
            value={view.billingName}
            onChangeText={setField(dispatch, 'billingName')}
          />
        </FieldCell>
      )}
    </FieldRow>
  );
});

/** The document's party, with the fields and notes that depend on it. */
export function PartySection({ e }: { readonly e: DocumentEditor }) {
  const t = useT();
  const [picking, setPicking] = useState(false);
  const { shipping, returnRef, advance, creditWarning, show } = e;
  if (e.expense.on && !e.expense.gst) return null;
  const view = partyView(e);
  const inCash = e.state.paymentMode === 'cash';

  const [namesake, another] = e.namesakes;
  function pickNamesake() {
    if (!another) return e.pickParty(namesake ?? null);
    e.setPartySearch(e.state.billingName.trim());
    setPicking(true);
  }

  function close() {
    e.setPartySearchOpen(false);
    setPicking(false);
  }

  return (
    <FormCard>
      <PartyFields {...view} setPicking={setPicking} />
      {namesake && (
        <Wrap>
          <Chip
            on={false}
            icon="user"
            label={t('sales_billingNameIsParty', { name: namesake.name })}
            onPress={pickNamesake}
          />
        </Wrap>
      )}
      {shipping && <ShippingField sh={shipping} />}
      {returnRef && <ReturnRefFields returnRef={returnRef} />}
      {show.supplierBill && (
        <SupplierBillFields
          bill={e.supplierBill}
          noError={e.error('supplierBillNo')}
          dateError={e.error('supplierBillDate')}
        />
      )}
      {(show.taxFree || show.ownScheme) && (
        <Note icon="info" tone="info">
          {t(show.ownScheme ? 'purchase_ownComposition' : 'purchase_noTaxComposition')}
        </Note>
      )}
      <PlaceMoveNote e={e} />
      {e.lacksGstin && (
        <Note icon="alert" tone="info">
          {t('purchase_lacksGstin', { none: t('sales_taxNone') })}
        </Note>
      )}
      {advance && (
        <Note icon="wallet" tone="info">
          {t(inCash ? 'sales_advanceInCash' : 'sales_advanceAvailable', { amount: advance.text })}
        </Note>
      )}
      {creditWarning && (
        <Note icon="alert" tone="danger">
          {t('sales_creditWarning', { limit: creditWarning.limit.text, after: creditWarning.after.text })}
        </Note>
      )}
      {picking && (
        <PartySheet
          title={t(view.labels.party)}
          search={e.partySearch}
          onSearch={e.setPartySearch}
          rows={e.partyRows}
          fetching={e.partyFetching}
          failed={{ error: e.partyError, retry: e.retryParties }}
          onPick={e.pickParty}
          onClose={close}
          supplier={docFamilyOf(e.state.docType) === 'purchases'}
        />
      )}
    </FormCard>
  );
}
