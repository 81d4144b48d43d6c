import { memo } from 'react';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { DayInput } from '@/ui/fields/DayInput';
import { DAY_WIDTH, FieldCell, FieldRow } from '@/ui/fields/FieldRow';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { Section } from '@/ui/page/Section';
import { CustomField } from '../../../shared/fields/CustomField';
import { setField } from '../fields/setField';
import { codeInput, TextField } from '../fields/TextField';

/** The list of saved terms shows this many characters of each text. */
const TERMS_GLIMPSE = 60;

export const wordsView = ({ state, show, dispatch, termsChoices, error }: DocumentEditor) => ({
  dispatch,
  show,
  termsChoices,
  poNumber: state.poNumber,
  poDate: state.poDate,
  poDateError: error('poDate'),
  ewayBillNo: state.ewayBillNo,
  termsId: state.termsId,
  termsText: state.termsText,
  notes: state.notes,
});

/** Texts that don't affect the document's amounts, e.g. its notes. */
export const WordFields = memo(function WordFields(view: ReturnType<typeof wordsView>) {
  const { dispatch, show, termsChoices } = view;
  const t = useT();
  const bound = (field: 'poNumber' | 'poDate' | 'ewayBillNo' | 'notes') => ({
    value: view[field],
    onChangeText: setField(dispatch, field),
  });
  const pickTerms = (id: string) =>
    dispatch({ type: 'setDocTerms', id, text: termsChoices.find((terms) => terms.id === id)?.body ?? '' });
  return (
    <>
      {(show.po || view.poDateError) && (
        <FieldRow>
          <FieldCell width={DAY_WIDTH}>
            <TextField {...codeInput} label="sales_poNumber" help="helpSale_po" {...bound('poNumber')} />
          </FieldCell>
          <FieldCell width={DAY_WIDTH}>
            <TextField
              as={DayInput}
              label="sales_poDate"
              help="helpSale_po"
              error={view.poDateError}
              {...bound('poDate')}
            />
          </FieldCell>
        </FieldRow>
      )}
      {show.ewayBill && (
        <TextField label="sales_ewayBill" help="helpSale_eway" keyboardType="number-pad" {...bound('ewayBillNo')} />
      )}
      {show.terms && (
        <FieldWithHelp label={t('sales_terms')} help={t('helpSale_terms')}>
          {termsChoices.length > 0 && (
            <OptionPicker
              label={t('sales_terms')}
              options={termsChoices.map(({ id, title, body }) => ({
                value: id,
                label: title,
                subtitle: body.slice(0, TERMS_GLIMPSE),
              }))}
              value={view.termsId}
              placeholder={t('sales_termsPick')}
              onPick={pickTerms}
            />
          )}
          <Input
            multiline
            numberOfLines={3}
            placeholder={t('sales_termsPlaceholder')}
            value={view.termsText}
            onChangeText={(text) => dispatch({ type: 'setDocTerms', id: null, text })}
          />
        </FieldWithHelp>
      )}
      <TextField label="sales_notes" help="helpSale_notes" multiline numberOfLines={2} {...bound('notes')} />
    </>
  );
});

export const customView = ({ state, show, customDefs, setCustom }: DocumentEditor) => ({
  values: state.custom,
  showTransport: show.transport,
  customDefs,
  setCustom,
});

type CustomFieldsProps = ReturnType<typeof customView> & { readonly requiredOnly: boolean };

/** The bill's custom fields. Required ones are shown even while the section is folded, so that they get filled in. */
export const CustomFields = memo(function CustomFields(view: CustomFieldsProps) {
  const t = useT();
  const fields = (transport: boolean) =>
    view.customDefs
      .filter(({ section, required }) => (section === 'transport') === transport && (required || !view.requiredOnly))
      .map((def) => (
        <CustomField
          key={def.id}
          def={def}
          value={view.values[def.id]}
          onChange={(value) => view.setCustom(def.id, value)}
        />
      ));
  return (
    <>
      {fields(false)}
      {view.showTransport && fields(true).length > 0 && <Section title={t('sales_transport')}>{fields(true)}</Section>}
    </>
  );
});
