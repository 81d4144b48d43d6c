import { memo } from 'react';
import { stateOptions } from '@/core/messages/gstNames';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { familyLabels } from '@/features/documents/labels';
import { docFamilyOf } from '@/features/shared/documents/docFamily';
import { DayInput } from '@/ui/fields/DayInput';
import { DAY_WIDTH, FieldCell, FieldRow } from '@/ui/fields/FieldRow';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { Note } from '@/ui/text/Note';
import { CounterField, PrefixField } from '../../numbering/BillNumberField';
import { BookedDay } from '../fields/BookedDay';
import { FormCard } from '../fields/FormCard';
import { setField } from '../fields/setField';
import { TextField } from '../fields/TextField';

const dateView = (e: DocumentEditor) => ({
  dispatch: e.dispatch,
  setDate: e.setDate,
  show: e.show,
  box: e.takesNumber ? e.numbering.box : null,
  numberLabel: e.spec.numberLabelId as PlainMessageId,
  dateLabel: (e.expense.on && e.expense.gst ? 'doc_billDate' : e.spec.dateLabelId) as PlainMessageId,
  books: e.spec.posts,
  locked: e.chequeLock.date,
  docDate: e.state.docDate,
  docTime: e.state.docTime,
  dueDate: e.state.dueDate,
  terms: e.paymentTerms,
  term: e.paymentTerm?.name ?? null,
  dateError: e.error('docDate'),
  timeError: e.error('docTime'),
  dueError: e.error('dueDate'),
});

const DateFields = memo(function DateFields(view: ReturnType<typeof dateView>) {
  const { dispatch, show, box, locked, terms } = view;
  const t = useT();
  const termOptions = [
    { value: '', label: t('sales_termCustom') },
    ...terms.map(({ name, days }) => ({ value: name, label: name, subtitle: t('paymentTerms_days', { days }) })),
  ];
  return (
    <>
      {box && <PrefixField prefixes={box.prefixes} />}
      <FieldRow>
        {box && (
          <FieldCell width={DAY_WIDTH}>
            <CounterField box={box} label={t(view.numberLabel)} />
          </FieldCell>
        )}
        <FieldCell width={DAY_WIDTH}>
          <BookedDay
            books={view.books}
            label={view.dateLabel}
            help="helpSale_date"
            required
            error={view.dateError}
            editable={!locked}
            value={view.docDate}
            onChangeText={view.setDate}
          />
        </FieldCell>
        {show.time && (
          <FieldCell width={96}>
            <TextField
              label="sales_time"
              help="helpSale_time"
              placeholder="HH:MM"
              keyboardType="numbers-and-punctuation"
              takesNoCode
              error={view.timeError}
              editable={!locked}
              value={view.docTime}
              onChangeText={setField(dispatch, 'docTime')}
            />
          </FieldCell>
        )}
      </FieldRow>
      {(show.dueDate || view.dueError) && (
        <FieldRow>
          {show.paymentTerms && (
            <FieldCell width={DAY_WIDTH}>
              <FieldWithHelp label={t('sales_paymentTerm')}>
                <OptionPicker
                  label={t('sales_paymentTerm')}
                  options={termOptions}
                  value={view.term ?? ''}
                  onPick={(name) => dispatch({ type: 'setTerm', term: terms.find((one) => one.name === name) ?? null })}
                />
              </FieldWithHelp>
            </FieldCell>
          )}
          <FieldCell width={DAY_WIDTH}>
            <TextField
              as={DayInput}
              label="sales_dueDate"
              help="helpSale_dueDate"
              error={view.dueError}
              value={view.dueDate}
              onChangeText={setField(dispatch, 'dueDate')}
            />
          </FieldCell>
        </FieldRow>
      )}
    </>
  );
});

const placeView = (e: DocumentEditor) => ({
  dispatch: e.dispatch,
  show: e.show,
  labels: familyLabels(docFamilyOf(e.state.docType)),
  states: e.states,
  place: e.state.placeOfSupply,
  isMoved: e.show.gst && e.placeMove !== null,
  error: e.error('placeOfSupply'),
  stays: e.agreed.lines.length > 0,
  branches: e.branches,
  branchId: e.state.branchId,
  reverseCharge: e.reverseCharge,
});

const PlaceFields = memo(function PlaceFields(view: ReturnType<typeof placeView>) {
  const { dispatch, show, labels, error, reverseCharge, stays } = view;
  const isOfBill = view.states.length === 1;
  const t = useT();
  const placeLabel = t(labels.place);
  // Shows the field even if it is turned off when the place of supply is missing, e.g. because the company has no state,
  // or when it has changed with the party's GSTIN.
  const showPlace = show.placeOfSupply || Boolean(error) || view.isMoved;
  return (
    <>
      {(showPlace || show.godown) && (
        <FieldRow>
          {showPlace && (
            <FieldCell width={170}>
              <FieldWithHelp
                label={placeLabel}
                help={t(labels.placeHelp)}
                hint={isOfBill ? t('ret_placeOfBill') : undefined}
                error={error ? t(error) : undefined}
              >
                <OptionPicker
                  label={placeLabel}
                  options={stateOptions(t, view.states)}
                  value={view.place}
                  placeholder={t('parties_chooseState')}
                  invalid={Boolean(error)}
                  disabled={stays || isOfBill}
                  onPick={setField(dispatch, 'placeOfSupply')}
                />
              </FieldWithHelp>
            </FieldCell>
          )}
          {show.godown && (
            <FieldCell width={170}>
              <FieldWithHelp label={t('godown')}>
                <OptionPicker
                  label={t('godown')}
                  options={view.branches.map(({ id, name }) => ({ value: id, label: name, icon: 'warehouse' }))}
                  value={view.branchId}
                  placeholder={t('godown')}
                  onPick={setField(dispatch, 'branchId')}
                />
              </FieldWithHelp>
            </FieldCell>
          )}
        </FieldRow>
      )}
      {show.reverseCharge && (
        <SwitchRow
          label={t('purchase_reverseCharge')}
          caption={t('purchase_reverseChargeHelp')}
          value={reverseCharge.on}
          disabled={stays}
          onChange={reverseCharge.set}
        />
      )}
    </>
  );
});

/** Number, dates, place of supply and godown of a document. */
export function DateSection({ e }: { readonly e: DocumentEditor }) {
  const t = useT();
  const reverse = e.summary?.reverseCharge;
  return (
    <FormCard>
      <DateFields {...dateView(e)} />
      <PlaceFields {...placeView(e)} />
      {reverse && (
        <Note icon="info" tone="info">
          {[
            `${t('sales_total')} ${reverse.total.text}`,
            `${t('purchase_taxUnderReverseCharge')} ${reverse.tax.text}`,
            `${t('purchase_payable')} ${reverse.payable.text}`,
          ].join(' · ')}
        </Note>
      )}
    </FormCard>
  );
}
