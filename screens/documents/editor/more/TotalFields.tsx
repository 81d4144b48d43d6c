import { memo } from 'react';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { MoneyInput, NumberInput } from '@/ui/fields/MoneyInput';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { SideBySide } from '@/ui/page/SideBySide';
import { Text } from '@/ui/text/Text';
import { signedInput, TextField } from '../fields/TextField';
import { useTypedText } from '../fields/useTypedText';

/**
 * Whether a hint suggests a discount on an item: unlike a bill discount or rounding, it lowers the tax. False if no line
 * has tax, or if items can't be given a discount.
 */
const suggestsItemDiscount = ({ show, agreed, lineViews }: DocumentEditor): boolean =>
  show.discount && !agreed.why && lineViews.some(({ hasTax }) => hasTax);

export function discountView(e: DocumentEditor) {
  const { state, summary, setDocDiscount, error, agreed } = e;
  const byPct = state.docDiscountEntry === 'pct';
  return {
    setDocDiscount,
    pct: byPct ? state.docDiscountPct : (summary?.docDiscount?.pct ?? ''),
    amount: byPct ? (summary?.docDiscount?.amount ?? '') : state.docDiscount,
    error: error('docDiscount'),
    hint: agreed.why ?? (suggestsItemDiscount(e) ? 'sales_docDiscountTaxed' : null),
    stays: agreed.why !== null,
  };
}

/** The discount on the whole bill, as a percentage or an amount. Typing into one text box updates the other. */
export const DiscountField = memo(function DiscountField({
  setDocDiscount,
  error,
  hint,
  stays,
  ...shown
}: ReturnType<typeof discountView>) {
  const t = useT();
  const pct = useTypedText(shown.pct, (value) => setDocDiscount('pct', value));
  const amount = useTypedText(shown.amount, (value) => setDocDiscount('amount', value));
  return (
    <FieldWithHelp
      label={t('sales_docDiscount')}
      help={t('helpSale_docDiscount')}
      error={error ? t(error) : undefined}
      hint={hint ? t(hint) : undefined}
    >
      <SideBySide>
        <NumberInput
          accessibilityLabel={t('sales_docDiscountPct')}
          placeholder="0"
          right={<Text variant="muted">%</Text>}
          invalid={Boolean(error)}
          editable={!stays}
          {...pct}
        />
        <MoneyInput placeholder="0.00" invalid={Boolean(error)} editable={!stays} {...amount} />
      </SideBySide>
    </FieldWithHelp>
  );
});

export const roundOffView = (e: DocumentEditor) => ({
  dispatch: e.dispatch,
  taxed: suggestsItemDiscount(e),
  on: e.state.roundOff,
  amount: e.summary?.roundOff?.text ?? '',
  box: e.roundOffBox,
  error: e.error('roundOff'),
});

export const RoundOffFields = memo(function RoundOffFields({
  dispatch,
  taxed,
  on,
  amount,
  box,
  error,
}: ReturnType<typeof roundOffView>) {
  const t = useT();
  const typed = useTypedText(box.value, box.set);
  return (
    <>
      <SwitchRow
        label={`${t('sales_roundOff')} ${amount}`.trim()}
        value={on}
        onChange={(next) => dispatch({ type: 'setRoundOff', on: next })}
      />
      {on && (
        <TextField
          as={MoneyInput}
          label="sales_roundOffAmount"
          help="helpSale_roundOffAmount"
          hint={t(taxed ? 'sales_roundOffTaxed' : 'sales_roundOffMinus')}
          error={error}
          {...signedInput}
          {...typed}
        />
      )}
    </>
  );
});
