import { unitOption } from '@/core/messages/gstNames';
import { useT } from '@/core/messages/useT';
import type { EditorLine } from '@/features/documents/editor/state/editorLine';
import { inPaise } from '@/features/documents/editor/state/numberTexts';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { largerFirst } from '@/features/shared/values/quantities';
import { FieldCell, FieldRow } from '@/ui/fields/FieldRow';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { MoneyInput, NumberInput } from '@/ui/fields/MoneyInput';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { PickerField } from '@/ui/fields/PickerField';
import { Text } from '@/ui/text/Text';
import { ErrorText } from '../../../shared/fields/ErrorText';
import { ITEM_DESCRIPTION_MAX } from '../../expenses/ExpenseItemSheet';
import { ItcField } from '../fields/ItcField';
import { TextField } from '../fields/TextField';
import { useFocusAtFirst } from '../fields/useFocusAtFirst';
import { usePriceText } from '../fields/usePriceText';
import { useTypedText } from '../fields/useTypedText';
import { LineTrackingFields, type LineTrackingFieldsProps } from './LineTrackingFields';
import { LineUnitNote } from './LineUnitNote';

interface LineProps {
  readonly e: DocumentEditor;
  readonly line: EditorLine;
}

export interface LineFieldsProps extends LineProps, Pick<LineTrackingFieldsProps, 'settling'> {
  /** Whether the line's item has just been chosen. */
  readonly picked: boolean;
  /** Whether the list of items was just closed without choosing one. */
  readonly listClosed: boolean;
  readonly onPickItem: () => void;
}

const patcher =
  ({ e, line }: LineProps, field: 'name' | 'itemDescription' | 'freeQty' | 'unitPrice' | 'mrp') =>
  (text: string) =>
    e.dispatch({ type: 'setLine', key: line.key, patch: { [field]: text } });

function NameField({
  e,
  line,
  listClosed,
  onPickItem,
}: LineProps & Pick<LineFieldsProps, 'listClosed' | 'onPickItem'>) {
  const t = useT();
  const picker = useFocusAtFirst(listClosed && e.presentation === 'tab');
  const error = e.lineError(line.key, 'name');
  const unit = line.unitChoices?.base ?? line.stockUnit;
  const stock = e.show.stock && line.stockHint !== null && [line.stockHint, unit].join(' ').trim();
  if (!e.show.itemsEnabled) {
    return (
      <TextField
        label="sales_colItem"
        placeholder={t('sales_itemNamePlaceholder')}
        required
        autoFocus={line.name === ''}
        error={error}
        value={line.name}
        onChangeText={patcher({ e, line }, 'name')}
      />
    );
  }
  return (
    <FieldWithHelp
      label={t('sales_colItem')}
      required
      error={error ? t(error) : undefined}
      hint={stock ? t('sales_stockHint', { qty: stock }) : undefined}
    >
      <PickerField
        ref={picker}
        label={t('sales_colItem')}
        value={line.name}
        placeholder={t('sales_itemPlaceholder')}
        invalid={Boolean(error)}
        onPress={onPickItem}
      />
    </FieldWithHelp>
  );
}

function UnitField({ e, line }: LineProps) {
  const t = useT();
  const { key, unitChoices: two } = line;
  const options = two
    ? [
        { value: two.base, label: two.base },
        { value: two.secondary, label: two.secondary, subtitle: t('items_conversionLine', largerFirst(two)) },
      ]
    : [{ value: '', label: '—' }, ...e.units.map((unit) => ({ value: unit.code, ...unitOption(unit, t) }))];
  return (
    <FieldWithHelp label={t('sales_colUnit')}>
      <OptionPicker
        label={t('sales_colUnit')}
        options={options}
        value={line.unitCode}
        unlisted={line.unitCode}
        onPick={(unitCode) => e.dispatch({ type: 'setLineUnit', key, unitCode })}
      />
    </FieldWithHelp>
  );
}

/** Whether price, discount and tax are fixed because goods of the line were returned. */
const isAgreed = ({ e, line }: LineProps) => e.agreed.lines.includes(line.key);

function DiscountFields({ e, line }: LineProps) {
  const typed = (entry: 'pct' | 'amount') => (value: string) =>
    e.dispatch({ type: 'setDiscount', key: line.key, entry, value });
  const pct = useTypedText(line.discountPct, typed('pct'));
  const amount = useTypedText(inPaise(line.discount), typed('amount'));
  const invalid = e.lineError(line.key, 'discount') !== null;
  const editable = !isAgreed({ e, line });
  return (
    <>
      <FieldCell width={96}>
        <TextField
          as={NumberInput}
          label="sales_colDiscPct"
          placeholder="%"
          invalid={invalid}
          editable={editable}
          {...pct}
        />
      </FieldCell>
      <FieldCell width={124}>
        <TextField
          as={MoneyInput}
          label="sales_colDisc"
          placeholder="0.00"
          invalid={invalid}
          editable={editable}
          {...amount}
        />
      </FieldCell>
    </>
  );
}

function TaxField({ e, line }: LineProps) {
  const t = useT();
  const error = e.lineError(line.key, 'tax');
  const id = e.taxValueOf(line);
  // A tax rate that matches none of the company's taxes is shown as a number. An empty field would look as if no tax
  // was charged.
  const unnamed = id === '' && Number(line.gstRate) > 0 && line.taxCode !== 'none';
  return (
    <FieldWithHelp label={t('sales_colTax')} error={error ? t(error) : undefined}>
      <OptionPicker
        label={t('sales_colTax')}
        options={e.taxOptions.map((option) => ({ value: option.id, label: option.label }))}
        value={unnamed ? null : id}
        unlisted={t('sales_taxCustom', { rate: line.gstRate })}
        invalid={Boolean(error)}
        disabled={isAgreed({ e, line })}
        onPick={(choice) => e.setLineTax(line.key, choice)}
      />
    </FieldWithHelp>
  );
}

/**
 * The fields of one line. Most changes are applied to the bill at once, but e.g. a batch detail only when it is
 * complete.
 */
export function LineFields({ picked, listClosed, onPickItem, settling, ...props }: LineFieldsProps) {
  const { e, line } = props;
  const { show } = e;
  const { key } = line;
  const t = useT();
  const price = usePriceText(line.unitPrice, patcher(props, 'unitPrice'));
  const mrp = usePriceText(line.mrp, patcher(props, 'mrp'));
  // The errors of these boxes are shown below their row, because the boxes are too narrow for a sentence.
  const qtyError = e.lineError(key, 'qty');
  const priceError = e.lineError(key, 'price');
  const amountsError = qtyError ?? priceError;
  const discountError = e.lineError(key, 'discount');
  // The text box to focus if the item has no batch or serial numbers. On a computer, always the quantity, also when a
  // line is opened again: a customer puts goods back, and the cashier types the new quantity at once. On a phone, the
  // keyboard would cover the line, so it only opens for a missing price, after the item was picked.
  const focusOnPhone = picked && Number(line.unitPrice) === 0 && 'price';
  const focusOnComputer = !listClosed && line.name !== '' && 'qty';
  const focus = !line.tracking && (e.presentation === 'tab' ? focusOnComputer : focusOnPhone);
  const priceNote = e.priceNote(line);
  const isWeighed = Number(e.units.find(({ code }) => code === line.unitCode)?.decimals) > 2;
  return (
    <>
      <NameField {...props} listClosed={listClosed} onPickItem={onPickItem} />
      {show.description && (
        <TextField
          label="exp_colDescription"
          help="exp_itemDescriptionHelp"
          maxLength={ITEM_DESCRIPTION_MAX}
          value={line.itemDescription}
          onChangeText={patcher(props, 'itemDescription')}
        />
      )}
      {!e.expense.on && <LineTrackingFields tracking={e.batchSerial.cellsView} line={line} settling={settling} />}
      <FieldRow>
        {/* Wider for units with three decimals, e.g. kilograms, and beside a field for the free quantity. On a narrow
            phone the price then wraps to a line of its own. */}
        <FieldCell width={show.freeQty || isWeighed ? 96 : 84}>
          <TextField
            as={NumberInput}
            label="sales_colQty"
            placeholder="0"
            autoFocus={focus === 'qty'}
            invalid={qtyError !== null}
            value={line.qty}
            onChangeText={(qty) => e.dispatch({ type: 'setQty', key, qty })}
          />
        </FieldCell>
        {show.freeQty && (
          <FieldCell width={96}>
            <FieldWithHelp label={line.unitCode ? t('sales_colFreeIn', { unit: line.unitCode }) : t('sales_colFree')}>
              <NumberInput placeholder="0" value={line.freeQty} onChangeText={patcher(props, 'freeQty')} />
            </FieldWithHelp>
          </FieldCell>
        )}
        <FieldCell width={92}>
          <UnitField {...props} />
        </FieldCell>
        <FieldCell width={128}>
          <TextField
            as={MoneyInput}
            label={show.supplierBill ? 'purchase_price' : 'sales_colPrice'}
            placeholder="0.00"
            autoFocus={focus === 'price'}
            invalid={priceError !== null}
            editable={!isAgreed(props)}
            {...price}
          />
        </FieldCell>
      </FieldRow>
      {amountsError ? (
        <ErrorText>{t(amountsError)}</ErrorText>
      ) : (
        priceNote && <Text variant="caption">{t(priceNote.message, priceNote)}</Text>
      )}
      {!isAgreed(props) && <LineUnitNote key={line.unitCode} {...props} settling={settling} />}
      {(show.discount || show.itemWiseTax) && (
        <FieldRow>
          {show.discount && <DiscountFields {...props} />}
          {show.itemWiseTax && (
            <FieldCell width={160}>
              <TaxField {...props} />
            </FieldCell>
          )}
        </FieldRow>
      )}
      {isAgreed(props) && <Text variant="caption">{t('ret_lineStays')}</Text>}
      {discountError && <ErrorText>{t(discountError)}</ErrorText>}
      {show.itc && e.lineHasTax(line) && !isAgreed(props) && (
        <ItcField
          title={t('purchase_itc')}
          choices={e.itcChoices}
          value={line.itc}
          onPick={(itc) => e.setLineItc(key, itc)}
        />
      )}
      {show.mrp && (
        <TextField as={MoneyInput} label="sales_colMrp" placeholder="0.00" error={e.lineError(key, 'mrp')} {...mrp} />
      )}
    </>
  );
}
