/*
 * Shows the form that adds or takes away loyalty points of one party. All state lives in the `a`
 * model: each input writes through `a.set`, and values, errors and the computed points come back
 * from it. The two helpers `frame` and `input` bind a field's label and its input to the same
 * entry of the model. Saving goes through `a.submit`, from the sheet as well as from the footer
 * button.
 */
import { Keyboard } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { LoyaltyAdjust } from '@/features/parties/loyalty/useLoyaltyAdjust';
import { Segmented } from '@/ui/controls/Segmented';
import { DayInput } from '@/ui/fields/DayInput';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { ReadFailed } from '@/ui/page/PageStates';
import { Note } from '@/ui/text/Note';
import { FormSheet } from '../../shared/page/FormSheet';
import { SaveButton } from '../../shared/page/SaveButton';

/**
 * `openFor` is left out of the type because the sheet cannot choose its party. The owner of the
 * model opens it; the sheet can only close it.
 */
export function LoyaltyAdjustSheet({ a }: { readonly a: Omit<LoyaltyAdjust, 'openFor'> }) {
  const t = useT();
  // Has to stay below `useT`, since hooks must run in the same order at each render.
  if (!a.open) return null;
  // Until the points are read, and after a failed read, the current and the updated points show as
  // a dash, not as a number that may be wrong. The form itself stays usable.
  const known = !a.read.isLoading && !a.read.error;

  // Props for the label around a field. The model's error is a message id, translated here; null
  // becomes undefined, which means no error text.
  const frame = (field: 'date' | 'points' | 'note') => {
    const error = a.error(field);
    return { required: true, error: error ? t(error) : undefined };
  };
  // Props for the input inside the label. It asks for the same error as `frame`, so the marked
  // input and the message go together.
  const input = (field: 'date' | 'points' | 'note') => ({
    value: a.values[field],
    invalid: a.error(field) !== null,
    onChangeText: (text: string) => a.set(field, text),
  });
  // The keyboard is dismissed only if the submit reports success. Otherwise it stays up, so the
  // user can go on typing.
  async function save() {
    if (await a.submit()) Keyboard.dismiss();
  }

  return (
    <FormSheet
      open
      title={t('loyalty_adjust')}
      onSave={() => void save()}
      onClose={a.close}
      footer={<SaveButton busy={a.busy} onPress={save} />}
      busy={a.busy}
      refusals={a.refusals}
      snackbar
    >
      <Note icon="gift" tone="info">
        {`${t('loyalty_partyName')}: ${a.partyName}\n${t('loyalty_currentPoints')}: ${known ? a.current : '—'}`}
      </Note>
      {Boolean(a.read.error) && <ReadFailed error={a.read.error} retry={a.read.retry} />}
      <Segmented
        label={t('parties_adjustDirection')}
        value={a.values.direction}
        options={[
          { id: 'add', label: t('loyalty_addPoints'), icon: 'plus' },
          { id: 'reduce', label: t('loyalty_reducePoints'), icon: 'minus' },
        ]}
        onChange={(direction) => a.set('direction', direction)}
      />
      <FieldWithHelp label={t('loyalty_adjustDate')} help={t('loyalty_helpAdjustDate')} {...frame('date')}>
        <DayInput {...input('date')} />
      </FieldWithHelp>
      <FieldWithHelp
        label={t('loyalty_adjustedPoints')}
        help={t('loyalty_helpAdjustPoints')}
        hint={t('loyalty_updatedPoints', { points: known ? a.updated : '—' })}
        {...frame('points')}
      >
        <NumberInput autoFocus {...input('points')} />
      </FieldWithHelp>
      <FieldWithHelp label={t('parties_notes')} help={t('helpParty_adjustNote')} {...frame('note')}>
        <Input placeholder={t('parties_adjustNotePlaceholder')} {...input('note')} />
      </FieldWithHelp>
      {a.failed && (
        <Note icon="alert" tone="danger">
          {t(a.failed)}
        </Note>
      )}
    </FormSheet>
  );
}
