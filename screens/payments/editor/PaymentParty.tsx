/*
 * Draws the card at the top of the payment editor where the user sets the party, the number and
 * the day. All state lives in the editor model `e`: the card reads its values and hands each
 * change back to it, and keeps nothing itself. Pressing the party field only sets
 * `partySearchOpen`, which makes the party sheet appear in the same card, and a pick there goes to
 * `e.pickParty`. Between the party and the number stand notes that depend on the model, about
 * bills of other firms, set-off and discounts.
 */
import { useCan } from '@/core/company/permissions';
import { type T, useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import type { PaymentEditorModel } from '@/features/payments/editor/usePaymentEditor';
import { paymentLabels } from '@/features/payments/paymentLabels';
import { DAY_WIDTH, FieldCell, FieldRow } from '@/ui/fields/FieldRow';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { PickerField } from '@/ui/fields/PickerField';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { BookedDay } from '../../documents/editor/fields/BookedDay';
import { FormCard } from '../../documents/editor/fields/FormCard';
import { CounterField, PrefixField } from '../../documents/numbering/BillNumberField';
import { PartySheet } from '../../shared/fields/PartySheet';

/**
 * The amount still to receive from the party, or to pay to it, as text. If it has several parts, e.g. open bills and an
 * old balance, they are listed as well.
 */
function owedText({ kind, owed, owesOldBalance }: PaymentEditorModel, t: T): string {
  // With nothing known to be owed the text is empty. The caller turns that into `undefined`, so
  // the field gets no hint at all.
  if (!owed) return '';
  const { total, bills, older, credit } = owed;
  const labels = paymentLabels(kind);
  // An older balance is listed only beside open bills. If it is all there is, the total already
  // says it.
  const parts = [
    bills && t('pay_onBills', { amount: bills.text }),
    bills && older && t(owesOldBalance ? 'pay_oldBalance' : 'pay_withoutBill', { amount: older.text }),
    credit && t(labels.credit, { amount: credit.text }),
  ];
  // The total comes first, and the parts follow only if an older balance or a credit exists. With
  // bills and an older balance the text has three pieces, joined by dots. With bills alone it is
  // just the total, because the part would repeat it. The filter drops the parts that are not set.
  return [t(labels.open, { amount: total.text }), ...(older || credit ? parts : [])].filter(Boolean).join(' · ');
}

/** Party, number and date of a payment. */
export function PaymentParty({ e }: { readonly e: PaymentEditorModel }) {
  const t = useT();
  const labels = paymentLabels(e.kind);
  // A message key, or null if the party is fine. The key is translated for the field, and the null
  // check marks the picker as invalid.
  const error = e.error('party');
  const maySet = useCan(Perm.settingsManage);
  // Falsy if the payment takes no number or the numbering has no box. Both the prefixes and the
  // counter depend on it, so they appear and vanish together, and the date then stands alone in
  // its row.
  const box = e.takesNumber && e.numbering.box;
  return (
    <FormCard>
      <FieldWithHelp
        label={t(labels.party)}
        help={t(labels.partyHelp)}
        required
        error={error ? t(error) : undefined}
        hint={owedText(e, t) || undefined}
      >
        <PickerField
          label={t(labels.party)}
          value={e.state.partyName}
          placeholder={t('sales_partyPlaceholder')}
          invalid={error !== null}
          onPress={() => e.setPartySearchOpen(true)}
        />
      </FieldWithHelp>
      {e.otherFirms.map(({ id, name, amount }) => (
        <Note key={id} icon="info" tone="info">
          {t('pay_billsOfFirm', { firm: name, amount: amount.text })}
        </Note>
      ))}
      {e.needsSetOff && (
        <Text variant="caption">
          {t('pay_setOffSetting', { setting: t('setting_sale_link_payments'), maySet: String(maySet) })}
        </Text>
      )}
      {e.discounts.map((discount) => (
        <Note key={discount.number} icon="alert">
          {t('pay_discountIncluded', discount)}
        </Note>
      ))}
      {box && <PrefixField prefixes={box.prefixes} />}
      <FieldRow>
        {box && (
          <FieldCell width={96}>
            <CounterField box={box} label={t('num_numberLabel')} />
          </FieldCell>
        )}
        <FieldCell width={DAY_WIDTH}>
          <BookedDay
            label="print_date"
            help="pay_dateHelp"
            required
            error={e.error('payDate')}
            editable={!e.chequeLock.date}
            value={e.state.payDate}
            onChangeText={e.setDate}
          />
        </FieldCell>
      </FieldRow>
      {e.partySearchOpen && (
        <PartySheet
          title={t(labels.party)}
          search={e.partySearch}
          onSearch={e.setPartySearch}
          rows={e.partyRows}
          fetching={e.partyFetching}
          failed={{ error: e.partyError, retry: e.retryParties }}
          onPick={e.pickParty}
          onClose={() => e.setPartySearchOpen(false)}
          supplier={e.direction === 'paid'}
        />
      )}
    </FormCard>
  );
}
